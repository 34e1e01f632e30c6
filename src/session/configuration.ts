import { type Configuration, readConfiguration } from '@/api/session'
import { logFailure } from '@/core/reporting/log_failure'
import { dispatch, getter } from '@/core/state'

export function storeConfiguration({ login, clients, self_register, user_profile, languages, qty_login_attempts, layout }: Configuration) {
  dispatch('params/SET_PARAMS', [login, clients, self_register, user_profile, languages, qty_login_attempts, layout])
}

/** The newest load, until it fails. */
let newest: Promise<boolean> | undefined

/** For loads that bring the configuration beside other things: from now on everybody waits for this one. */
export function shareConfiguration(load: Promise<boolean>) {
  newest = load
  void load.then((hasCome) => {
    if (!hasCome && newest === load) newest = undefined
  })
  return load
}

const isSignedIn = () => getter('common/access_token') !== ''

async function load() {
  const wasSignedIn = isSignedIn()
  try {
    const configuration = await readConfiguration()
    // A visitor is told other things than a learner.
    if (isSignedIn() !== wasSignedIn) return false
    storeConfiguration(configuration)
    return true
  } catch (error) {
    logFailure(error)
    return false
  }
}

/**
 * The tenant's configuration: one load for all. Whoever asks while it is on its way waits for the same answer;
 * later calls go on at once, but after a failure the next one tries again. Tells whether it has come.
 * Frames force a load when they are created. What stands in them needs no more than `await loadConfiguration()`.
 */
export const loadConfiguration = ({ force = false } = {}) => (force ? undefined : newest) ?? shareConfiguration(load())
