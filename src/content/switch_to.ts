/**
 * For the requests that both join and leave: sent twice, or by a record that is out of date, they do the opposite of
 * what the learner wants. So this looks first, as another window may have been quicker, and after a failure, as only the
 * answer may be lost. An earlier press that the server is still busy with shows in the outcome alone: where that is the
 * opposite, the request is sent once more, never oftener. `isOn` may leave open how things stand.
 */
export async function switchTo(wanted: boolean, isOn: () => Promise<boolean | undefined>, toggle: () => Promise<boolean | undefined>) {
  const send = () => toggle().catch(async (error: unknown) => {
    if (await isOn() !== wanted) throw error
    return wanted
  })
  if (await isOn() === wanted || await send() !== !wanted || await send() !== !wanted) return
  throw new Error('It came out the wrong way round twice.')
}
