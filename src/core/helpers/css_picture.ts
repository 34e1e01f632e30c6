/** An address as a picture of a style. It is quoted, not encoded: the server's addresses are encoded already. */
export const cssPicture = (address: string | undefined) => (address ? `url(${JSON.stringify(address)})` : undefined)
