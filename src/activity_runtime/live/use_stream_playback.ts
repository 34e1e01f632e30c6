import { onBeforeUnmount } from 'vue'
import { playHlsStream } from '@/shared/media/play_hls_stream'

/** Plays a live stream in a media element, until `stop` is called or the component is unmounted. */
export function useStreamPlayback(getUrl: () => string, onError: (isNetworkError: boolean) => void) {
  let startTimer: ReturnType<typeof setTimeout> | undefined
  /**
   * `undefined` if no stream is loaded. The promise resolves to a function that stops hls.js, or to `undefined` if the
   * browser plays the stream without hls.js.
   */
  let playback: Promise<(() => void) | undefined> | undefined

  /** Loads the stream after `delay` (in milliseconds). Until then, a stream that is already loaded goes on. */
  function start(mediaElement: HTMLMediaElement, delay: number) {
    clearTimeout(startTimer)
    startTimer = setTimeout(() => {
      stop()
      playback = playHlsStream(mediaElement, getUrl(), onError)
    }, delay)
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

  return { start, stop, onMediaError }
}
