import { onBeforeUnmount, type Ref } from 'vue'

/**
 * Makes sure that only one video or audio plays at a time. If the podcast player starts, all others pause. If another
 * one starts, the podcast player pauses. Muted media, such as animations, are ignored.
 */
export function useExclusivePlayback(podcastAudio: Readonly<Ref<HTMLAudioElement | null>>) {
  function pauseOthers({ target }: Event) {
    const startedMedia = target as HTMLMediaElement
    if (startedMedia.muted || startedMedia.paused) return
    if (startedMedia !== podcastAudio.value) {
      podcastAudio.value?.pause()
      return
    }
    for (const media of document.querySelectorAll<HTMLMediaElement>('audio, video'))
      if (media !== startedMedia && !media.muted) media.pause()
  }

  // These events don't bubble, so listen in the capture phase. `volumechange` also fires when a video is unmuted.
  document.addEventListener('play', pauseOthers, { capture: true })
  document.addEventListener('volumechange', pauseOthers, { capture: true })
  onBeforeUnmount(() => {
    document.removeEventListener('play', pauseOthers, { capture: true })
    document.removeEventListener('volumechange', pauseOthers, { capture: true })
  })
}
