/** Resolves when the browser has shown the page and has nothing more urgent to do. */
export const whenIdle = () => new Promise<unknown>((resolve) => {
  // eslint-disable-next-line baseline/use-baseline -- asked for first
  if ('requestIdleCallback' in window) requestIdleCallback(resolve, { timeout: 1000 })
  // Some browsers don't tell.
  else setTimeout(resolve, 200)
})
