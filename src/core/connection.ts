import { isNativeApp } from './native_app'

/** Whether the server with the app's own files can be reached. In the native app, these files are on the phone. */
export async function isServerReachable() {
  try {
    // If a VPN has lost its connection, the request may take very long to fail, and the user waits for it.
    // This isn't a HEAD request, because some web servers reject those.
    const { ok } = await fetch('', { cache: 'no-store', signal: AbortSignal.timeout(5000) })
    return ok
  } catch {
    return false
  }
}

/**
 * Whether the device has a connection. In some company networks, `navigator.onLine` is always false on Windows. So browsers
 * also ask the server.
 */
export const hasConnection = async () => navigator.onLine || (!isNativeApp && (await isServerReachable()))
