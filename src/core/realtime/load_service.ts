import { settings } from '../settings'
import type { RealtimeService } from './service'

// Loads the code of the service for live data on first use, so that visitors who never sign in don't load it.

/** Returns the function that imports the service, or `undefined` if the settings contain none. */
function getImportFunction() {
  if (settings.realtimeKey) return () => import('./firebase')
  if (__IS_DEMO__) return () => import('./demo_server')
  return undefined
}
const importService = getImportFunction()

export const isServiceAvailable = importService !== undefined

let servicePromise: Promise<RealtimeService> | undefined

/** Whether the service has been loaded, or is loading. */
export const isServiceLoaded = () => servicePromise !== undefined

export function loadService() {
  servicePromise ??= connectToService()
  return servicePromise
}

async function connectToService() {
  if (!importService) throw new Error('No realtime service is set')
  try {
    const { connectToRealtimeService } = await importService()
    return await connectToRealtimeService()
  } catch (error) {
    // Try again with the next call of `loadService`.
    servicePromise = undefined
    throw error
  }
}
