/** Creates timers that can all be stopped together. */
export function createTimers() {
  const timers = new Map<object, number>()

  /**
   * Calls `task` after a delay. A card can only have one timer: if `card` is given, the new timer replaces the old timer of this
   * card.
   */
  function runAfter(milliseconds: number, task: () => void, card: object = {}) {
    clearTimeout(timers.get(card))
    timers.set(card, window.setTimeout(task, milliseconds))
  }

  function clearTimers() {
    for (const timer of timers.values()) clearTimeout(timer)
    timers.clear()
  }

  return { runAfter, clearTimers }
}
