import { ref } from 'vue'

/** Runs an action after a request. If the user does something else in the meantime, the action is cancelled. */
export function useActionAfterRequest() {
  const isWaiting = ref(false)
  let latestActionId = 0

  function cancelWaitingAction() {
    latestActionId += 1
    isWaiting.value = false
  }

  /** Also cancels the previous action if it is still waiting. */
  async function runAfter(sendRequest: () => Promise<void>, action: () => void) {
    cancelWaitingAction()
    const actionId = latestActionId
    isWaiting.value = true
    await sendRequest()
    if (actionId !== latestActionId) return
    isWaiting.value = false
    action()
  }

  return { isWaiting, runAfter, cancelWaitingAction }
}
