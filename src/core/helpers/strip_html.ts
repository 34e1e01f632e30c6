/** The end of each line: a line break, or the end of a paragraph, list item … */
const lineEnd = /<(?:br|\/(?:p|div|li|h\d|td|th))\b/gi

/**
 * Returns the text of an HTML string without tags. Scripts in the HTML aren't executed, and its
 * images aren't loaded. Adds a space after each line, so that "<p>Hello.</p><p>Ana</p>" doesn't become "Hello.Ana".
 */
export const stripHtml = (html: string | null) =>
  new DOMParser().parseFromString((html ?? '').replace(lineEnd, ' $&'), 'text/html').body.textContent
