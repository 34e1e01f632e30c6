import { settings } from '../settings'

/** A browser may put a tab to sleep while it holds the others up. */
const longestWait = 10_000

/** What a tab has stored reaches the others later than the news that it is their turn. */
const untilSeen = 1000

/** Runs the work when no other tab of the browser does. Tells it whether that is certain: some browsers have no locks. */
export async function oneTabAtATime(work: (isAlone: boolean) => Promise<void>) {
  if (!navigator.locks) return work(false)
  let isMyTurn = false
  try {
    await navigator.locks.request(`${settings.tenantSlug} tokens`, { signal: AbortSignal.timeout(longestWait) }, async () => {
      isMyTurn = true
      await work(true)
      await new Promise((resolve) => setTimeout(resolve, untilSeen))
    })
  } catch (error) {
    if (isMyTurn) throw error
    await work(false)
  }
}
