/** What a text with markup says, on one line. Nothing in it is loaded or run. */
export const plainText = (html: string | null) => new DOMParser().parseFromString(html ?? '', 'text/html').body.textContent
