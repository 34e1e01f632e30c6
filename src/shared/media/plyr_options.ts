import type Plyr from 'plyr'
// The package doesn't export its icons, and by itself the player would fetch them from outside.
import iconUrl from '../../../node_modules/plyr/dist/plyr.svg?url'

export interface Position {
  currentTime: number
  duration: number
}

/** The player's own bar asks before it seeks, so that it doesn't jump forth and back. */
const guardBar = (maySeek: (seconds: number) => boolean, now: () => Position) => (event: Event) => {
  const bar = event.currentTarget as HTMLInputElement
  const share = Number(bar.getAttribute('seek-value') ?? bar.value) / Number(bar.max)
  const { currentTime, duration } = now()
  const goes = maySeek(share * (duration || 0))
  if (!goes) bar.value = String((currentTime / (duration || 1)) * Number(bar.max))
  return goes
}

export const plyrOptions = (maySeek: (seconds: number) => boolean, now: () => Position): Plyr.Options => ({
  iconUrl,
  // Taken when a source is dropped; the default lies on a host outside.
  blankVideo: '',
  storage: { enabled: false },
  fullscreen: { iosNative: true },
  listeners: { seek: guardBar(maySeek, now) } as unknown as Plyr.Options['listeners'],
})
