// Every build setting, with the value that fits the demo academy. The build reads them from the
// environment or an .env file; a production build needs those marked `required`.

type Check = (value: string) => boolean

const anyText: Check = () => true
const webAddress: Check = (value) => /^https?:\/\/[^\s]+$/.test(value)
const digits: Check = (value) => /^\d+$/.test(value)
const slug: Check = (value) => /^[a-z0-9_-]+$/.test(value)

interface Row {
  variable: string
  academy: string
  check: Check
  required?: true
}

const row = (variable: string, academy: string, check: Check = anyText): Row => ({ variable, academy, check })
const required = (variable: string, academy: string, check: Check = anyText): Row => ({ ...row(variable, academy, check), required: true })

export const settingsTable = {
  /** Server that every relative path is joined to. The academy serves client and interface from one address. */
  apiAddress: required('API_ADDRESS', '', webAddress),
  clientId: required('OAUTH_CLIENT_ID', 'demo-academy-client', anyText),
  clientSecret: required('OAUTH_CLIENT_SECRET', 'demo-academy-secret', anyText),
  /** Names the stored session and its cookie, so changing it signs everybody out. */
  tenantSlug: required('TENANT_SLUG', 'pravendelo', slug),
  version: row('APP_VERSION', '1.0.0'),
  webAddress: required('WEB_ADDRESS', 'http://localhost', webAddress),
  makerAddress: row('MAKER_ADDRESS', '', webAddress),
  adminPanelAddress: row('ADMIN_PANEL_ADDRESS', '', webAddress),

  /** What the server sends in place of a picture that nobody has uploaded. */
  emptyPicture: row('EMPTY_PICTURE', '/media/no_image.png'),
  emptyMobileLogo: row('EMPTY_MOBILE_LOGO', '/media/no_logo_mobile.png'),

  realtimeKey: row('REALTIME_KEY', ''),
  realtimeAuthDomain: row('REALTIME_AUTH_DOMAIN', ''),
  realtimeDatabase: row('REALTIME_DATABASE', '', webAddress),
  realtimeProject: row('REALTIME_PROJECT', ''),
  realtimeBucket: row('REALTIME_BUCKET', ''),
  realtimeSender: row('REALTIME_SENDER', '', digits),

  errorReports: row('ERROR_REPORTS', '', webAddress),
  tagManager: row('TAG_MANAGER', ''),
  tagManagerToken: row('TAG_MANAGER_TOKEN', ''),
  scriptNonce: row('SCRIPT_NONCE', ''),
  meetingScript: row('MEETING_SCRIPT', '', webAddress),

  captchaKey: row('CAPTCHA_KEY', ''),
  captchaPrivacy: row('CAPTCHA_PRIVACY', 'https://policies.google.com/privacy', webAddress),
  captchaTerms: row('CAPTCHA_TERMS', 'https://policies.google.com/terms', webAddress),

  appleStore: row('APPLE_STORE', 'https://apps.apple.com', webAddress),
  googleStore: row('GOOGLE_STORE', 'https://play.google.com/store/apps', webAddress),
  appPackage: row('APP_PACKAGE', ''),
  /** Where the App Store redeems codes. */
  appCodesHost: row('APP_CODES_HOST', 'codes.example'),

  /** The bucket that takes uploads as a form. */
  uploadAddress: row('UPLOAD_ADDRESS', '/academy/bucket/'),
  /** Page that shows an office document, given in its query `src`. */
  officeViewer: row('OFFICE_VIEWER', '/academy/office/'),
  /** Hosts of the slide-sharing site, separated by commas. */
  slideHosts: row('SLIDE_HOSTS', 'slideshare.net'),
  /** Part of an address that marks a page of the platform's own servers, whose host never changes. */
  ownPages: row('OWN_PAGES', ''),
} satisfies Record<string, Row>

export type Settings = Record<keyof typeof settingsTable, string>

/** Reads all settings. In a production build a missing or malformed one is an error that names it. */
export function readSettings(environment: Record<string, string | undefined>, production: boolean): Settings {
  const faults: string[] = []
  const entries = Object.entries(settingsTable as Record<string, Row>).map(([name, { variable, academy, check, required }]) => {
    const given = environment[variable]
    if (given && !check(given)) faults.push(`${variable} is malformed`)
    if (!given && production && required) faults.push(`${variable} is missing`)
    return [name, given ?? (production && required ? '' : academy)]
  })
  if (faults.length) throw new Error(`Build settings: ${faults.join('; ')}. README.md lists them all.`)
  return Object.fromEntries(entries) as Settings
}
