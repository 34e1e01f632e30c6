import { RequestError } from '../http/request_error'

/** Notes a failed request or step without what the user typed, sent or got: method, pattern and status only. */
export function logFailure(error: unknown) {
  if (!(error instanceof RequestError)) return console.error(error)
  const { method, pattern, response } = error
  console.error(`${method} ${pattern.split(/[?#]/, 1)[0]} failed: ${response?.status ?? 'no answer'}`)
}
