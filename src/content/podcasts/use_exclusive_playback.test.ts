import { expect, it, vi } from 'vitest'
import { createApp, ref } from 'vue'
import { useExclusivePlayback } from './use_exclusive_playback'

it('only one video, audio file or podcast plays at a time, but muted animations go on', () => {
  const [podcast, video, animation] = ['audio', 'video', 'video'].map(
    (tagName) => document.body.appendChild(document.createElement(tagName)) as HTMLMediaElement,
  )
  animation!.muted = true
  const pausedMedia: HTMLMediaElement[] = []
  vi.spyOn(HTMLMediaElement.prototype, 'pause').mockImplementation(function (this: HTMLMediaElement) {
    pausedMedia.push(this)
  })
  const getPausedMediaAfterStarting = (media: HTMLMediaElement) => {
    pausedMedia.length = 0
    vi.spyOn(media, 'paused', 'get').mockReturnValue(false)
    media.dispatchEvent(new Event('play'))
    return pausedMedia
  }

  const player = createApp({
    setup() {
      useExclusivePlayback(ref(podcast!))
      return () => null
    },
  })
  player.mount(document.createElement('div'))
  expect(getPausedMediaAfterStarting(video!)).toEqual([podcast])
  expect(getPausedMediaAfterStarting(podcast!)).toEqual([video])
  expect(getPausedMediaAfterStarting(animation!)).toEqual([])
})
