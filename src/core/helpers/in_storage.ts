/** The address of a file by its path inside a storage. */
export const inStorage = (storage: string, path: string) => `${storage.replace(/\/$/, '')}/${path.replace(/^\//, '')}`
