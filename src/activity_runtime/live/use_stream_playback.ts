import { onBeforeUnmount } from 'vue'
import { playHlsStream } from '@/shared/media/play_hls_stream'

/** Plays a live stream in a `MediaPlayer`, until `stop` is called or the component is unmounted. */
export function useStreamPlayback(getUrl: () => string, onError: (isNetworkError: boolean) => void) {
  let mediaElement: HTMLMediaElement | undefined
  let startDelay = 0
  let startTimer: ReturnType<typeof setTimeout> | undefined
  /**
   * `undefined` if no stream is loaded. The promise resolves to a function that stops hls.js, or to `undefined` if the
   * browser plays the stream without hls.js.
   */
  let playback: Promise<(() => void) | undefined> | undefined

  /**
   * Loads the stream after `delay` (in milliseconds). Until then, a stream that is already loaded goes on. If the player isn't
   * visible yet, the delay begins when it is ready.
   */
  function start(delay: number) {
    startDelay = delay
    clearTimeout(startTimer)
    if (!mediaElement?.isConnected) return
    startTimer = setTimeout(() => {
      stop()
      playback = playHlsStream(mediaElement!, getUrl(), onError)
    }, delay)
  }

  function onPlayerReady(element: HTMLMediaElement) {
    mediaElement = element
    start(startDelay)
  }

  function stop() {
    clearTimeout(startTimer)
    void playback?.then((stopHlsJs) => stopHlsJs?.())
    playback = undefined
  }
  onBeforeUnmount(stop)

  /** Call this when the media element reports an error. hls.js calls `onError` itself, so its errors are ignored here. */
  async function onMediaError() {
    if (!playback) return
    const stopHlsJs = await playback
    if (!stopHlsJs) onError(true)
  }

  return { start, stop, onPlayerReady, onMediaError }
}
