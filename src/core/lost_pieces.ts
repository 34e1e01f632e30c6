// A browser that failed to load a piece of the client never asks for it again, and after a new version the old
// pieces are gone from the server. Only a fresh start of the client helps.

let isOneLost = false
window.addEventListener('vite:preloadError', noteLostPiece)

/** For scripts of others that are loaded once, too. */
export function noteLostPiece() {
  isOneLost = true
}

/** If a piece is missing, starts the client anew at this address, or where it is. Tells whether it does. */
export function startAfresh(address?: string) {
  if (!isOneLost || !navigator.onLine) return false
  if (address) window.history.pushState(null, '', address)
  window.location.reload()
  return true
}
