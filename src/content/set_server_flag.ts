/**
 * Turns something on or off, such as a registration, if the server can only toggle it.
 *
 * A request that is sent twice would do the opposite of what the user wants. So the state is
 * checked:
 * - Before the request, because another window may have changed the state.
 * - After an error, because the request may have succeeded, and only its response was lost.
 * - After the request. If the state is wrong, the server was still busy with an earlier request. So
 *   send one more request.
 *
 * `readState` and `sendToggle` return the current state, or `undefined` if the state is unknown.
 */
export async function setServerFlag(
  newState: boolean,
  readState: () => Promise<boolean | undefined>,
  sendToggle: () => Promise<boolean | undefined>,
) {
  /** Toggles the state, and returns whether the result is right. An unknown result counts as right. */
  async function toggle() {
    try {
      const state = await sendToggle()
      return state === newState || state === undefined
    } catch (error) {
      if ((await readState()) === newState) return true
      throw error
    }
  }

  if ((await readState()) === newState) return
  if (await toggle()) return
  if (await toggle()) return
  throw new Error('The state is still wrong after two requests')
}
