import createSanitiser, { type UponSanitizeAttributeHookEvent } from 'dompurify'
import { addProtocolToWwwLink } from '@/core/helpers/add_missing_protocol'
import { upgradeToHttps } from '@/core/helpers/http_url'
import { parseUrl } from '@/core/helpers/parse_url'
import { allowLineBreaks } from '@/core/helpers/strip_html'
import { isHostOfThisApp, stripSignInTokensFromLink } from './strip_sign_in_tokens_from_link'

/**
 * CSS classes by which the app finds open dialogs and menus: "panel", "q-dialog__inner" … HTML that
 * was copied from the app may contain them.
 */
const reservedClasses = /(?<!\S)(clicked-by-back-button|panel|fullscreen|q-(dialog|document|menu|loading|field)\S*)/g

const sanitiser = createSanitiser(window)

// The sanitiser calls these hooks for each element: first for the element, then for its attributes, then at the end.
sanitiser.addHook('uponSanitizeElement', (node, { tagName }) => {
  if (tagName === 'iframe') restrictIframe(node as Element)
  if (tagName === '#text') node.textContent = allowLineBreaks(node.textContent!)
})
sanitiser.addHook('uponSanitizeAttribute', (_, attribute) => {
  if (attribute.attrName === 'class') attribute.attrValue = attribute.attrValue.replace(reservedClasses, '')
  if (attribute.attrName === 'href' || attribute.attrName === 'xlink:href') cleanLink(attribute)
})
sanitiser.addHook('afterSanitizeAttributes', (node) => {
  if (node.tagName === 'IMG') keepProportions(node as HTMLElement)
})

/**
 * Sanitises HTML: removes scripts and forms, and keeps text, inline styles, links, images, media,
 * and iframes from other hosts.
 */
export const sanitiseHtml = (html: string) =>
  sanitiser.sanitize(html, {
    ADD_TAGS: ['iframe'],
    ADD_ATTR: ['allow', 'allowfullscreen', 'frameborder', 'sandbox'],
    // <style> would affect the whole page, <form> could open another page, and a popover or dialog
    // could cover this page.
    FORBID_TAGS: ['style', 'form'],
    FORBID_ATTR: ['popover', 'commandfor'],
  })

// --- Iframes ---

/** Removes an iframe, unless it shows a page on another host. Such pages get only the permissions that videos need. */
function restrictIframe(iframe: Element) {
  const url = getPageOnOtherHost(iframe.getAttribute('src') ?? '')
  if (!url) {
    iframe.remove()
    return
  }
  // Use the full URL. For browsers, "https:/page" without the second slash is a page on our own host.
  iframe.setAttribute('src', url)
  iframe.setAttribute('sandbox', 'allow-scripts allow-same-origin allow-popups allow-presentation')
  // The HTML may contain an `allow` attribute that gives the iframe access to the camera and
  // microphone. This line replaces it.
  iframe.setAttribute('allow', 'autoplay; encrypted-media; fullscreen; picture-in-picture')
}

/**
 * Returns the full URL of a page in an iframe, or `undefined` unless it is an https page on another host. A page on our own
 * host could access this app, even from a sandboxed iframe.
 */
function getPageOnOtherHost(url: string) {
  const page = parseUrl(upgradeToHttps(url))
  return page?.protocol === 'https:' && !isHostOfThisApp(page.host) ? page.href : undefined
}

// --- Links ---

/**
 * Completes links such as "www.example.com" and "https:/example.com", and removes sign-in tokens from links. A click handler
 * couldn't do this, because a middle click opens the link without calling the handler.
 */
function cleanLink(attribute: UponSanitizeAttributeHookEvent) {
  const link = addProtocolToWwwLink(attribute.attrValue)
  const url = stripSignInTokensFromLink(parseUrl(link)?.href ?? link)
  if (url === undefined) attribute.keepAttr = false
  else attribute.attrValue = url
}

// --- Images ---

/**
 * Text editors give images a fixed width and height. If the page is narrower than the image, CSS reduces the width. This
 * function makes the height shrink too, so that the image isn't distorted.
 */
function keepProportions(image: HTMLElement) {
  const { style } = image
  const width = style.width || image.getAttribute('width') || ''
  const height = style.height || image.getAttribute('height') || ''
  const widthInPixels = getPixels(width)
  const heightInPixels = getPixels(height)
  if (widthInPixels && heightInPixels) {
    style.aspectRatio = `${widthInPixels} / ${heightInPixels}`
    style.height = 'auto'
  } else if (!width) {
    style.objectFit = 'contain'
  }
}

/** Returns the number of a size in pixels, such as "120" or "120px", but not of "50%". */
const getPixels = (size: string) => /^([\d.]+)(px)?$/.exec(size)?.[1]
