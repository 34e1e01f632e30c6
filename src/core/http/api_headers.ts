import { isAbsoluteUrl } from './path_params'

export const urlEncodedContentType = 'application/x-www-form-urlencoded'
const jsonType = 'application/json'

const passwordRecoveryPaths = [
  '/zandrel_login/api_recover_password/',
  '/zandrel_login/get_phone_number_with_document/',
  '/zandrel_login/send_code_by_sms/',
  '/zandrel_login/validate_code_sended_by_sms/',
]

const includesOneOf = (path: string, endpoints: string[]) => endpoints.some((endpoint) => path.includes(endpoint))
const removeQuery = (url: string) => url.split(/[?#]/, 1)[0]!

interface Credentials {
  accessToken: string
  /** The `Basic` authorization header with the app's own OAuth credentials. */
  client: string
}

/** Returns the content type and authorization header for an endpoint. URLs on other hosts get neither. */
export function getApiHeaders(
  url: string,
  { accessToken, client }: Credentials,
): { 'content-type'?: string; authorization?: string } {
  if (isAbsoluteUrl(url)) return {}
  const path = removeQuery(url)
  const session = `Bearer ${accessToken}`
  if (includesOneOf(path, ['o/token/', '/zandrel_login/alternative_login/']))
    return { 'content-type': urlEncodedContentType, authorization: client }
  if (includesOneOf(path, ['/get_trail_user_result_certificate/']))
    return { 'content-type': urlEncodedContentType, authorization: session }
  if (includesOneOf(path, passwordRecoveryPaths)) return { 'content-type': jsonType }
  if (includesOneOf(path, ['/accounts/reload_user_tokens/']))
    return { 'content-type': jsonType, authorization: session }
  return { 'content-type': jsonType, authorization: accessToken ? session : client }
}
