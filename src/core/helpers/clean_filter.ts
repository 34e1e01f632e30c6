/** The server would take a "%" in a search text as a wildcard. */
export const $cleanFilter = (text: string) => text.replaceAll('%', '')
