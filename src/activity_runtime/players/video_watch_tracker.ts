/** In seconds. If two time updates are further apart than this, the user may have skipped a part of the video. */
const maxGap = 1

/**
 * Tracks how far a user has watched a video without skipping.
 *
 * In a hidden tab, time updates arrive late and leave gaps. A gap counts as watched, unless the player reports a seek
 * before the next time update.
 */
export function createVideoWatchTracker() {
  // All positions are in seconds. The user has watched everything before `watchedPosition`.
  let watchedPosition = 0
  /** Position at the last time update. */
  let lastPosition = 0
  /** End of the last gap, until it is clear whether the gap counts as watched. */
  let gapEnd = 0
  let hasSeeked = false

  function countGapAsWatched() {
    watchedPosition = Math.max(watchedPosition, gapEnd)
    gapEnd = 0
  }

  function onTimeUpdate(position: number) {
    countGapAsWatched()
    // After a seek, the user starts at the new position. The part before it wasn't played.
    const playedFrom = hasSeeked ? position : lastPosition
    hasSeeked = false
    lastPosition = position

    const hasSkippedPart = playedFrom > watchedPosition + maxGap
    if (hasSkippedPart) return
    const hasPlayedWithoutGap = position - playedFrom < maxGap
    if (hasPlayedWithoutGap) watchedPosition = Math.max(watchedPosition, position)
    else gapEnd = position
  }

  function onSeek() {
    hasSeeked = true
    gapEnd = 0
  }

  /** Returns whether the user has watched the whole video. */
  function onEnded(duration: number) {
    onTimeUpdate(duration)
    countGapAsWatched()
    return watchedPosition >= duration - maxGap
  }

  return { getWatchedPosition: () => watchedPosition, onTimeUpdate, onSeek, onEnded }
}
