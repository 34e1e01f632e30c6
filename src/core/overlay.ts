import { Loading } from 'quasar'

let users = 0

/**
 * The cover comes a moment after the press that began the work, and keeps no keys away. This holds back whatever
 * would press a button meanwhile: no form is sent twice. Typing goes on.
 */
function holdBack(event: Event) {
  if (event instanceof KeyboardEvent && event.key !== 'Enter' && !(event.key === ' ' && event.target instanceof HTMLButtonElement)) return
  // Links that open and files that are chosen are clicked by the client itself.
  if (!event.isTrusted) return
  event.preventDefault()
  event.stopPropagation()
}

const presses = ['keydown', 'click'] as const

/** Covers the page while the work runs. Overlapping works share the cover; the last one lifts it. */
export async function withOverlay<T>(work: () => Promise<T>): Promise<T> {
  if (users++ === 0) {
    Loading.show({ delay: 0 })
    for (const press of presses) document.addEventListener(press, holdBack, true)
  }
  try {
    return await work()
  } finally {
    if (--users === 0) {
      Loading.hide()
      for (const press of presses) document.removeEventListener(press, holdBack, true)
    }
  }
}
