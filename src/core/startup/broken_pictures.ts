/**
 * A picture that can't be loaded leaves nothing, instead of the browser's broken frame, wherever it stands: in a
 * view, in a firm's own markup, in a learner's text. Views that have something better listen for themselves.
 */
export function hideBrokenPictures() {
  const follow = ({ type, target }: Event) => {
    if (target instanceof HTMLImageElement) target.classList.toggle('broken', type === 'error')
  }
  // Neither event rises from the picture, but both pass here on their way down.
  for (const type of ['error', 'load']) document.addEventListener(type, follow, true)
}
