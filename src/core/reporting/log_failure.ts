import type { AxiosError } from 'axios'

/** Notes a failed request or step without what the user typed, sent or got: method, pattern and status only. */
export function logFailure(error: unknown) {
  const { config, response, isAxiosError } = error as Partial<AxiosError>
  if (!isAxiosError) return console.error(error)
  const pattern = (config?.pattern ?? '').split(/[?#]/, 1)[0]
  console.error(`${config?.method?.toUpperCase()} ${pattern} failed: ${response?.status ?? 'no answer'}`)
}
