import { loadScript } from '../load_script'
import { settings } from '../settings'

interface Recaptcha {
  ready: (then: () => void) => void
  render: (element: HTMLElement, options: Record<string, unknown>) => number
  execute: (widget: number) => void
  reset: (widget: number) => void
}

declare global {
  interface Window {
    grecaptcha?: Recaptcha
  }
}

let loading: Promise<Recaptcha> | undefined
let widget: number | undefined
let settle: { resolve: (token: string) => void; reject: (error: Error) => void }

async function load() {
  try {
    await loadScript('https://www.google.com/recaptcha/api.js?render=explicit')
    const service = window.grecaptcha!
    await new Promise<void>((resolve) => service.ready(resolve))
    return service
  } catch (error) {
    loading = undefined
    throw error
  }
}

/** One invisible widget serves all challenges; each token is good for one request. */
export async function challenge(): Promise<string> {
  const service = await (loading ??= load())
  const answer = new Promise<string>((resolve, reject) => { settle = { resolve, reject } })
  if (widget === undefined) {
    widget = service.render(document.body.appendChild(document.createElement('div')), {
      sitekey: settings.captchaKey,
      size: 'invisible',
      callback: (token: string) => settle.resolve(token),
      'error-callback': () => settle.reject(new Error('The captcha service can’t be reached')),
    })
  } else service.reset(widget)
  service.execute(widget)
  return answer
}
