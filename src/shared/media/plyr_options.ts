import type Plyr from 'plyr'
import { t } from '@/texts'
import { isMobile } from '@/core/platform'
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

/** What the controls are called, under the player's own names. */
const texts = () => ({
  play: t('play_sound'),
  pause: t('pause'),
  seek: t('seek'),
  seekLabel: `{currentTime} ${t('of')} {duration}`,
  currentTime: t('current_time'),
  duration: t('duration'),
  volume: t('volume'),
  mute: t('mute'),
  unmute: t('unmute'),
  captions: t('captions'),
  enableCaptions: t('captions'),
  disableCaptions: t('captions'),
  disabled: t('captions_off'),
  settings: t('settings'),
  menuBack: t('back'),
  speed: t('speed'),
  normal: t('normal_speed'),
  quality: t('quality'),
  pip: t('picture_in_picture'),
  enterFullscreen: t('full_screen'),
  exitFullscreen: t('exit_full_screen'),
  frameTitle: '{title}',
})

export const plyrOptions = (maySeek: (seconds: number) => boolean, now: () => Position): Plyr.Options => ({
  iconUrl,
  i18n: texts(),
  // A phone has keys for its volume, and the bar needs the width.
  ...(isMobile && { controls: ['play-large', 'play', 'progress', 'current-time', 'mute', 'settings', 'fullscreen'] }),
  // Taken when a source is dropped; the default lies on a host outside.
  blankVideo: '',
  storage: { enabled: false },
  // A stream brings its subtitles after the player has looked for them.
  captions: { update: true },
  fullscreen: { iosNative: true },
  listeners: { seek: guardBar(maySeek, now) } as unknown as Plyr.Options['listeners'],
})
