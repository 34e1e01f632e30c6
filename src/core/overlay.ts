import { Loading } from 'quasar'

let users = 0

/** The cover keeps pointers away; this, the keys that press a button: no form is sent twice. Typing goes on. */
function holdBack(event: KeyboardEvent) {
  if (event.key !== 'Enter' && !(event.key === ' ' && event.target instanceof HTMLButtonElement)) return
  event.preventDefault()
  event.stopPropagation()
}

/** Covers the page while the work runs. Overlapping works share the cover; the last one lifts it. */
export async function withOverlay<T>(work: () => Promise<T>): Promise<T> {
  if (users++ === 0) {
    Loading.show({ delay: 0 })
    document.addEventListener('keydown', holdBack, true)
  }
  try {
    return await work()
  } finally {
    if (--users === 0) {
      Loading.hide()
      document.removeEventListener('keydown', holdBack, true)
    }
  }
}
