// A browser that failed to load a piece of the client never asks for it again, and after a new version the old
// pieces are gone from the server. Only a fresh start of the client helps.

let isOneLost = false
window.addEventListener('vite:preloadError', () => { isOneLost = true })

/** If a piece is missing, starts the client anew at this address, or where it is. Tells whether it does. */
export function startAfresh(address = '') {
  if (!isOneLost || !navigator.onLine) return false
  const { href } = new URL(address, window.location.href)
  // Back and Forward have changed it already.
  if (href !== window.location.href) window.history.pushState(null, '', href)
  window.location.reload()
  return true
}
