/**
 * Waits until the user has released the mouse button, but at most two seconds. New items push the footer down. If this
 * happens while the user clicks on a link in the footer, the browser fires no `click` event there.
 */
export async function waitForMouseRelease() {
  const latestEnd = Date.now() + 2_000
  const isMousePressed = () => document.body.matches(':active')
  while (isMousePressed() && Date.now() < latestEnd) await new Promise((resolve) => setTimeout(resolve, 50))
}
