/** Adds an outside script to the page; settles when it has loaded or failed. */
export const loadScript = (address: string) => new Promise<void>((resolve, reject) => {
  const script = document.createElement('script')
  script.src = address
  script.onload = () => resolve()
  script.onerror = reject
  document.body.append(script)
})
