/** What joins the watched part with less than this between them belongs to it. */
const tolerance = 1

/**
 * Follows how far a film was watched without a jump. In a busy or hidden tab the updates come late, so a gap between
 * two of them counts too, once the next one shows that no seek was behind it.
 */
export function followWatchedPart() {
  let reached = 0
  let last = 0
  let gapTo = 0
  let hasJumped = false

  const closeGap = () => {
    reached = Math.max(reached, gapTo)
    gapTo = 0
  }

  function time(position: number) {
    closeGap()
    const from = hasJumped ? position : last
    hasJumped = false
    last = position
    if (from > reached + tolerance) return
    if (position - from < tolerance) reached = Math.max(reached, position)
    else gapTo = position
  }

  function jump() {
    hasJumped = true
    gapTo = 0
  }

  /** The film has ended. Tells whether it was watched up to there. */
  function end(total: number) {
    time(total)
    closeGap()
    return reached >= total - tolerance
  }

  return { reached: () => reached, time, jump, end }
}
