import { Loading } from 'quasar'

let users = 0

/** Covers the page while the work runs. Overlapping works share the cover; the last one lifts it. */
export async function withOverlay<T>(work: () => Promise<T>): Promise<T> {
  if (users++ === 0) Loading.show({ delay: 0 })
  try {
    return await work()
  } finally {
    if (--users === 0) Loading.hide()
  }
}
