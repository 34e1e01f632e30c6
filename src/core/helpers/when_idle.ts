/** Resolves when the browser has shown the page and has nothing more urgent to do. */
export const whenIdle = () => new Promise<unknown>((resolve) => {
  if ('requestIdleCallback' in window) requestIdleCallback(resolve, { timeout: 1000 })
  // Some browsers don't tell.
  else setTimeout(resolve, 200)
})
