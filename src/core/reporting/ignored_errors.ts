/** Messages that say nothing about this client: too short to mean anything inside a longer one. */
const whole = ['0', '16', 'undefined', 'null']

const fragments = [
  // A file of an older build, or one that a bad connection cut off.
  'Load failed', 'Loading chunk', 'ChunkLoadError', 'Error: Loading CSS', 'Error: Fail to load image', 'Large Render Blocking Asset',
  "Unexpected token <", "Unexpected token '<'", "expected expression, got '<'",
  // The connection.
  'Network Error', 'Failed to fetch', 'Falha ao buscar', 'The operation was aborted.', 'Timeout', 'Request failed with status code 500',
  'Esgotou-se o tempo limite da solicitação.', 'A conexão de rede foi perdida.',
  // Moves that a newer one replaced.
  'Navigating to current location', 'Navigation cancelled from', 'Redirected when going from', 'Avoided redundant navigation to current location',
  // Browsers, about layout and old versions.
  'ResizeObserver', 'getBoundingClientRect', "Failed to execute 'getComputedStyle' on 'Window': parameter 1", '(orientation: portrait)',
  "Object doesn't support property or method 'closest'", 'Properties can only be defined on Objects.',
  // Media that stopped before it began.
  'play()', "Failed to read the 'buffered' property from 'SourceBuffer'", 'fullscreen error', 'Permissions check failed', 'elements.wrapper',
  // Failures without a content.
  'UnhandledRejection', 'isTrusted', 'Non-Error promise rejection captured with keys: [object has no keys]',
  'Non-Error promise rejection captured with value: Timeout', 'No error message',
  // Live documents, when storage or rights are gone.
  'INTERNAL ASSERTION FAILED', 'Missing or insufficient permissions.', 'Quota exceeded.', 'CollectionReference',
  "InvalidStateError: Failed to execute 'transaction' on 'IDBDatabase': The database connection is closing.",
  "Cannot read property 'uid' of null", "Cannot read property 'dispose' of null",
  // The help-desk widget.
  'window.zE is not a function', 'zE is not defined',
]

export const ignoredErrors: (string | RegExp)[] = [...whole.map((message) => new RegExp(`^${message}$`)), ...fragments]
