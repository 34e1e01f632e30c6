/** In milliseconds, between the starts of both taps. */
const maxDoubleTapPause = 400
/** In pixels. */
const maxDoubleTapDistance = 40

// Browsers count the clicks of a double click in `detail`. But on iPhones, `detail` is always 1
// (https://webkit.org/b/298652). So recognise double taps by their time and position.
let lastPress: PointerEvent | undefined
let isDoubleTap = false
document.addEventListener(
  'pointerdown',
  (press) => {
    isDoubleTap =
      press.pointerType !== 'mouse' &&
      lastPress !== undefined &&
      press.timeStamp - lastPress.timeStamp < maxDoubleTapPause &&
      Math.hypot(press.clientX - lastPress.clientX, press.clientY - lastPress.clientY) < maxDoubleTapDistance
    lastPress = press
  },
  true,
)

/**
 * Whether this is the second click of a double click or double tap. Prefer `SingleClickButton`, which ignores such
 * clicks.
 */
export function isDoubleClick(click: Event) {
  const { detail } = click as MouseEvent
  // If the user presses a key on a button, `detail` is 0.
  const isKeyPress = detail === 0
  return detail > 1 || (isDoubleTap && !isKeyPress)
}
