import createSanitiser from 'dompurify'

const sanitiser = createSanitiser(window)

/** A page of another host can't reach this one; one of our own address could, whatever the sandbox says. */
function isForeignPage(address: string) {
  const { protocol, host } = new URL(address, window.location.href)
  return protocol === 'https:' && host !== window.location.host
}

sanitiser.addHook('uponSanitizeElement', (node, { tagName }) => {
  if (tagName !== 'iframe') return
  const frame = node as Element
  if (URL.canParse(frame.getAttribute('src') ?? '') && isForeignPage(frame.getAttribute('src')!)) {
    frame.setAttribute('sandbox', 'allow-scripts allow-same-origin allow-popups allow-presentation')
  } else frame.remove()
})

/** Keeps text, styles, links, pictures, media and the frames of outside players; drops all that could act. */
export const sanitise = (html: string) => sanitiser.sanitize(html, {
  ADD_TAGS: ['iframe'],
  ADD_ATTR: ['allow', 'allowfullscreen', 'frameborder', 'sandbox'],
  // A style sheet would reach the whole page, a form would leave it.
  FORBID_TAGS: ['style', 'form'],
})
