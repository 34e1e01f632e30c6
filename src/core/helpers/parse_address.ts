/** Nothing for what is no address. The oldest browsers lack `URL.canParse`. */
export function parseAddress(address: string, base?: string) {
  try {
    return new URL(address, base)
  } catch {
    return undefined
  }
}
