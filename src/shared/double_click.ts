/** In milliseconds. */
const maxDoubleTapPause = 400
/** In pixels. */
const maxDoubleTapDistance = 25

// Browsers count the clicks of a double click in `detail`. But on iPhones, `detail` is always 1
// (https://webkit.org/b/298652). So recognise double taps by their time and position.
let lastClick: MouseEvent | undefined
let isDoubleTap = false
document.addEventListener(
  'click',
  (click) => {
    const isWithMouse = 'pointerType' in click && click.pointerType === 'mouse'
    // If the user presses a key on a button, the click has no position, and `detail` is 0.
    const isKeyPress = click.detail === 0
    isDoubleTap =
      !isWithMouse &&
      !isKeyPress &&
      lastClick !== undefined &&
      click.timeStamp - lastClick.timeStamp < maxDoubleTapPause &&
      Math.hypot(click.clientX - lastClick.clientX, click.clientY - lastClick.clientY) < maxDoubleTapDistance
    lastClick = isKeyPress ? undefined : click
  },
  true,
)

/**
 * Whether this is the second click of a double click or double tap. Prefer `SingleClickButton`, which ignores such
 * clicks.
 */
export const isDoubleClick = (click: Event) => (click as MouseEvent).detail > 1 || isDoubleTap
