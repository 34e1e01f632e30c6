// Every build setting. The build reads them from the environment or an .env.production file.

type Check = (value: string) => boolean

const anyText: Check = () => true
const webAddress: Check = (value) => /^https?:\/\/[^\s]+$/.test(value)
/** Paths are put behind it, each with a slash of its own. */
const server: Check = (value) => webAddress(value) && !value.endsWith('/')
const digits: Check = (value) => /^\d+$/.test(value)
const slug: Check = (value) => /^[a-z0-9_-]+$/.test(value)

interface Row {
  variable: string
  check: Check
  /** What a build for the demo academy takes. */
  academy: string
  /** What a production build takes when nothing is given; without it the setting must be given. */
  otherwise?: string
}

const required = (variable: string, academy: string, check = anyText): Row => ({ variable, academy, check })
/** Empty turns the service or link off. */
const optional = (variable: string, check = anyText, academy = ''): Row => ({ variable, academy, check, otherwise: '' })
const usually = (variable: string, value: string, check = anyText): Row => ({ variable, academy: value, check, otherwise: value })

export const settingsTable = {
  /** Server that every relative path is joined to. The academy serves client and interface from one address. */
  apiAddress: required('API_ADDRESS', '', server),
  clientId: required('OAUTH_CLIENT_ID', 'demo-academy-client'),
  clientSecret: required('OAUTH_CLIENT_SECRET', 'demo-academy-secret'),
  /** Names the stored session and its cookie, so changing it signs everybody out. */
  tenantSlug: required('TENANT_SLUG', 'pravendelo', slug),
  version: usually('APP_VERSION', '1.0.0'),
  webAddress: required('WEB_ADDRESS', 'http://localhost', webAddress),
  makerAddress: optional('MAKER_ADDRESS', webAddress),
  adminPanelAddress: optional('ADMIN_PANEL_ADDRESS', webAddress),

  /** What the server sends in place of a picture that nobody has uploaded. */
  emptyPicture: required('EMPTY_PICTURE', '/media/no_image.png'),
  emptyMobileLogo: required('EMPTY_MOBILE_LOGO', '/media/no_logo_mobile.png'),

  realtimeKey: optional('REALTIME_KEY'),
  realtimeAuthDomain: optional('REALTIME_AUTH_DOMAIN'),
  realtimeDatabase: optional('REALTIME_DATABASE', webAddress),
  realtimeProject: optional('REALTIME_PROJECT'),
  realtimeBucket: optional('REALTIME_BUCKET'),
  realtimeSender: optional('REALTIME_SENDER', digits),

  errorReports: optional('ERROR_REPORTS', webAddress),
  tagManager: optional('TAG_MANAGER'),
  tagManagerToken: optional('TAG_MANAGER_TOKEN'),
  scriptNonce: optional('SCRIPT_NONCE'),
  meetingScript: optional('MEETING_SCRIPT', webAddress, '/academy/meeting/'),
  /** Host of the meetings themselves. */
  meetingHost: usually('MEETING_HOST', 'meet.jit.si'),

  captchaKey: optional('CAPTCHA_KEY'),
  captchaPrivacy: usually('CAPTCHA_PRIVACY', 'https://policies.google.com/privacy', webAddress),
  captchaTerms: usually('CAPTCHA_TERMS', 'https://policies.google.com/terms', webAddress),

  appleStore: optional('APPLE_STORE', webAddress, 'https://apps.apple.com'),
  googleStore: optional('GOOGLE_STORE', webAddress, 'https://play.google.com/store/apps'),
  appPackage: optional('APP_PACKAGE'),
  /** Where the App Store redeems codes. */
  appCodesHost: optional('APP_CODES_HOST', anyText, 'codes.example'),

  /** The bucket that takes uploads as a form. */
  uploadAddress: required('UPLOAD_ADDRESS', '/academy/bucket/', webAddress),
  /** Storage of the learners' pictures that the ranking shows; empty for their initials. */
  userPictures: optional('USER_PICTURES', webAddress, '/academy/bucket/'),
  /** Hosts that keep the pictures of the forum, separated by commas: only their addresses are renewed. Empty for any host. */
  pictureHosts: optional('PICTURE_HOSTS'),
  /** Page that shows an office document, given in its query `src`. */
  officeViewer: required('OFFICE_VIEWER', '/academy/office/', webAddress),
  /** Searches the open street map for an address. */
  addressSearch: { variable: 'ADDRESS_SEARCH', check: webAddress, academy: '/academy/places/', otherwise: 'https://nominatim.openstreetmap.org/search' },
  /** With a key, addresses are searched by the geocoding service of this host instead. */
  geocodingKey: optional('GEOCODING_KEY'),
  geocodingHost: { variable: 'GEOCODING_HOST', check: server, academy: '/academy', otherwise: 'https://maps.googleapis.com' },
  /** Pages of the partner that runs a programme: where its users change their data, and what they agree to. */
  programmeSite: optional('PROGRAMME_SITE', webAddress, 'https://example.com/'),
  programmePrivacy: optional('PROGRAMME_PRIVACY', webAddress, 'https://example.com/privacy'),
  programmeTerms: optional('PROGRAMME_TERMS', webAddress, 'https://example.com/terms'),
  /** Hosts of the slide-sharing site, separated by commas. */
  slideHosts: usually('SLIDE_HOSTS', 'slideshare.net'),
  /** Part of an address that marks a page of the platform's own servers, whose host never changes. */
  ownPages: optional('OWN_PAGES'),
} satisfies Record<string, Row>

export type Settings = Record<keyof typeof settingsTable, string>

/** Reads all settings. In a production build a missing or malformed one is an error that names it. */
export function readSettings(environment: Record<string, string | undefined>, production: boolean): Settings {
  const faults: string[] = []
  const entries = Object.entries(settingsTable as Record<string, Row>).map(([name, { variable, academy, check, otherwise }]) => {
    const given = environment[variable]
    if (given && !check(given)) faults.push(`${variable} is malformed`)
    if (!given && production && otherwise === undefined) faults.push(`${variable} is missing`)
    return [name, given || (production ? otherwise : academy)]
  })
  if (faults.length) throw new Error(`Build settings: ${faults.join('; ')}. README.md lists them all.`)
  return Object.fromEntries(entries) as Settings
}
