import { breadcrumbsIntegration, type BrowserOptions, captureException, type ErrorEvent, getDefaultIntegrations, init, vueIntegration } from '@sentry/vue'
import type { App } from 'vue'
import { isPhoneShell } from '../phone'
import { settings } from '../settings'
import { getter } from '../state'
import { ignoredErrors } from './ignored_errors'
import { pagePath } from './page_path'

/** What is typed reaches a field as its `modelValue`. */
const secretField = /password|token|modelValue/i

/** Web addresses lose their query and fragment, which carry signatures, tokens and routes. */
const withoutSecrets = <T>(part: T): T =>
  part && JSON.parse(JSON.stringify(part).replace(/(https?:\/\/[^\s"?#]*)[?#][^\s"]*/g, '$1'), (name, value) => (secretField.test(name) ? undefined : value))

/** Of a view's properties only numbers and switches: a text may be one that somebody is writing. */
function withoutTexts({ vue, ...others }: NonNullable<ErrorEvent['contexts']>) {
  const properties = Object.entries(vue?.propsData ?? {}).map(([name, value]) => [name, typeof value === 'string' ? 'text' : value])
  return { ...others, ...(vue && { vue: { ...vue, propsData: Object.fromEntries(properties) } }) }
}

function reduce(event: ErrorEvent): ErrorEvent {
  const { message, exception, breadcrumbs, contexts } = event
  return {
    ...event,
    message: withoutSecrets(message),
    exception: withoutSecrets(exception),
    breadcrumbs: withoutSecrets(breadcrumbs),
    contexts: contexts && withoutSecrets(withoutTexts(contexts)),
    extra: undefined,
    request: { url: `${window.location.origin}/#${pagePath()}`, headers: { 'User-Agent': navigator.userAgent } },
  }
}

// What the console and requests held must not leave the page; sessions aren't counted.
const leftOut = ['Breadcrumbs', 'Console', 'HttpContext', 'BrowserSession']

export function startErrorReports(application: App, early: unknown[], options: BrowserOptions = {}) {
  init({
    dsn: settings.errorReports,
    release: settings.version,
    attachStacktrace: true,
    dataCollection: { userInfo: false },
    ignoreErrors: ignoredErrors,
    defaultIntegrations: [
      ...getDefaultIntegrations({}).filter(({ name }) => !leftOut.includes(name)),
      breadcrumbsIntegration({ fetch: false, history: false, xhr: false }),
      vueIntegration({ app: application, attachProps: true }),
    ],
    // What was pressed may be named by a colleague, a code, or the title of a message.
    beforeBreadcrumb: (crumb) => ({ ...crumb, message: crumb.message?.replace(/=".*"(?=\])/s, '') }),
    beforeSend: reduce,
    initialScope: { tags: { idUser: String(getter('common/id') || 'none'), isCap: String(isPhoneShell) } },
    ...options,
  })
  for (const error of early) captureException(error)
}
