export interface Reply<T> {
  status: number
  data: T
}

/** A request that failed: refused by the server, or, without a `response`, never answered. */
export class RequestError extends Error {
  constructor(
    readonly method: string,
    /** The path as written, without the values that were put into it: all that failure reports may name. */
    readonly pattern: string,
    readonly response?: Reply<unknown>,
  ) {
    super(response ? `Request failed with status code ${response.status}` : 'Network Error')
  }
}

/** What the server said when it refused; nothing when the failure is another one. */
export const refusal = <T = unknown>(error: unknown) => (error instanceof RequestError ? error.response as Reply<T> | undefined : undefined)
