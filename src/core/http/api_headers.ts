import { isAbsoluteUrl } from './path_params'

export const urlEncodedContentType = 'application/x-www-form-urlencoded'

// The server expects different headers for some endpoints. All other endpoints expect JSON, and the access token or, for
// visitors, the app's own credentials.

/** Always expect the app's own credentials. */
const signInPaths = ['o/token/', '/zandrel_login/alternative_login/']
/** Expect no authorization. */
const passwordRecoveryPaths = [
  '/zandrel_login/api_recover_password/',
  '/zandrel_login/get_phone_number_with_document/',
  '/zandrel_login/send_code_by_sms/',
  '/zandrel_login/validate_code_sended_by_sms/',
]
const trailCertificatePath = '/get_trail_user_result_certificate/'
/** Expect the access token even if it is empty. */
const accessTokenPaths = ['/accounts/reload_user_tokens/', trailCertificatePath]

interface Credentials {
  /** The user's access token. Empty for visitors. */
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
  const pathWithoutQuery = url.split(/[?#]/, 1)[0]!
  const isOneOf = (paths: string[]) => paths.some((path) => pathWithoutQuery.includes(path))

  const contentType = isOneOf([...signInPaths, trailCertificatePath]) ? urlEncodedContentType : 'application/json'
  if (isOneOf(signInPaths)) return { 'content-type': contentType, authorization: client }
  if (isOneOf(passwordRecoveryPaths)) return { 'content-type': contentType }
  const usesAccessToken = accessToken !== '' || isOneOf(accessTokenPaths)
  return { 'content-type': contentType, authorization: usesAccessToken ? `Bearer ${accessToken}` : client }
}
