let isLeaving = false
window.addEventListener('beforeunload', () => {
  isLeaving = true
  // Downloads also trigger this event, but the page stays open.
  setTimeout(() => {
    isLeaving = false
  }, 1000)
})

/** Whether the user is opening another website right now. Safari then cancels all requests of the page. */
export const isLeavingPage = () => isLeaving
