/** In milliseconds, between the starts of both taps. */
const maxDoubleTapPause = 400
/** In pixels. */
const maxDoubleTapDistance = 40

let lastPress: PointerEvent | undefined
let isDoubleTap = false

// On iPhones, `detail` of a click is always 1, also for the second click of a double tap (https://webkit.org/b/298652).
// So recognise double taps by their time and position.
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
  // `detail` is 0 if the user has pressed a key.
  return detail > 1 || (detail === 1 && isDoubleTap)
}
