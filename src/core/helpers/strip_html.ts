/**
 * Returns the text of an HTML string without tags. Scripts in the HTML aren't executed, and its
 * images aren't loaded.
 */
export const stripHtml = (html: string | null) =>
  new DOMParser().parseFromString(html ?? '', 'text/html').body.textContent
