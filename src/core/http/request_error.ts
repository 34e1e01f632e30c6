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

/** What a gateway answers for a server that it can't reach, or that takes too long: the request may have been taken. */
const gatewayFailures = [502, 503, 504]

/** What the server said when it refused; nothing when the failure is another one. */
export function refusal<T = unknown>(error: unknown) {
  const response = error instanceof RequestError ? error.response as Reply<T> | undefined : undefined
  return response && !gatewayFailures.includes(response.status) ? response : undefined
}
