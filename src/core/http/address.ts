import type { Id } from '@/api/records'

/** Values for the `:name` segments of a path. */
export type Ids = Record<string, Id>

export const isAbsolute = (address: string) => /^(?:[a-z][a-z\d+.-]*:|\/\/)/i.test(address)

/**
 * Puts the values into the path. Each is percent-encoded, and "." and ".." are refused: browsers resolve
 * them even when they are encoded, so a value could lead to another endpoint.
 */
export function fillPath(pattern: string, ids: Ids = {}) {
  return pattern.replace(/:([a-z]\w*)/g, (segment, name: string) => {
    if (!Object.hasOwn(ids, name)) return segment
    const value = String(ids[name])
    if (value === '.' || value === '..' || value === '') throw new Error(`No valid value for ${segment} of ${pattern}`)
    return encodeURIComponent(value)
  })
}
