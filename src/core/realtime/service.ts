export type Fields = Record<string, unknown>
export type Stop = () => void

export interface Order {
  by: string
  descending?: boolean
}

/** What both forms of the service offer. Beyond the sign-in they may rely on a signed-in user. */
export interface RealtimeService {
  /** Gives the user's id. */
  signIn: (token: string) => Promise<string>
  /** The same; whoever is still signed in from an earlier visit needs no token for it, which may have run out. */
  resume: (token: string) => Promise<string>
  signOut: () => Promise<void>
  /** `refused` is called when the service closes the watch. */
  watchDocument: (path: string, handler: (fields?: Fields) => void, refused: () => void) => Stop
  watchCollection: (path: string, order: Order, handler: (documents: Fields[]) => void) => Stop
  watchConnection: (handler: (isConnected: boolean) => void) => Stop
  /** Replaces the document. */
  write: (path: string, fields: Fields) => Promise<void>
  /** Adds a document with a name of its own to the collection. */
  add: (path: string, fields: Fields) => Promise<void>
}

/** As a field's value in what is written: the moment at which the service takes the write. */
export const serverTime = Symbol('server time')

/** Puts the service's own sign for that moment in the place of `serverTime`. */
export const withServerTime = (fields: Fields, sign: unknown): Fields =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, value === serverTime ? sign : value]))
