/** A position in the last second counts as the end of the video or audio. */
const endTolerance = 1

/**
 * Returns the position at which to resume playback, in seconds. If the video or audio was played to
 * the end, it restarts at 0.
 */
export const getResumeTime = (savedTime: number, duration: number) =>
  savedTime >= duration - endTolerance ? 0 : savedTime
