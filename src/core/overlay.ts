import { Loading } from 'quasar'
import { router } from './router'

/** Only the page that has begun a work waits for it, or every page: where all depend on it, or it must not be begun again meanwhile. */
type Scope = 'page' | 'everywhere'
const works = new Map<symbol, Scope>()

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

function end(work: symbol) {
  if (!works.delete(work) || works.size) return
  Loading.hide()
  for (const press of presses) document.removeEventListener(press, holdBack, true)
}

router.afterEach((to, from, failure) => {
  if (failure || to.path === from.path) return
  for (const [work, scope] of works) if (scope === 'page') end(work)
})

/** Covers the page while the work runs. Overlapping works share the cover; the last one lifts it. */
export async function withOverlay<T>(run: () => Promise<T>, scope: Scope = 'page'): Promise<T> {
  const work = Symbol()
  if (!works.size) {
    Loading.show({ delay: 0 })
    for (const press of presses) document.addEventListener(press, holdBack, true)
  }
  works.set(work, scope)
  try {
    return await run()
  } finally {
    end(work)
  }
}

/** While the cover fades away it still holds the page, and then puts it back where it was: whoever scrolls waits for that. */
export async function untilUncovered() {
  while (document.querySelector('.q-loading')) await new Promise((resolve) => setTimeout(resolve, 50))
}
