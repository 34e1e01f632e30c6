import type Hls from 'hls.js'
import { logFailure } from '@/core/reporting/log_failure'

/**
 * Plays a stream in the element: by the library or, where that isn't supported, by the browser itself. Gives what ends
 * it. `onFailure` is called when nothing more comes.
 */
export async function playStream(media: HTMLMediaElement, address: string, onFailure: (isNetwork: boolean) => void) {
  // A new source comes paused, also to whoever plays already, or presses before the library is there.
  let isPlaying = !media.paused
  const library = await import('hls.js').catch(logFailure)
  if (!media.isConnected) return undefined
  isPlaying ||= !media.paused
  const stop = library?.default.isSupported() ? attach(library.default, media, address, onFailure) : undefined
  if (!stop && media.canPlayType('application/vnd.apple.mpegurl')) media.src = address
  else if (!stop) onFailure(false)
  if (isPlaying) media.play().catch(() => {})
  return stop
}

function attach(Library: typeof Hls, media: HTMLMediaElement, address: string, onFailure: (isNetwork: boolean) => void) {
  const stream = new Library()
  let hasRecovered = false
  stream.on(Library.Events.ERROR, (_, { fatal, type }) => {
    if (!fatal) return
    if (type === Library.ErrorTypes.MEDIA_ERROR && !hasRecovered) {
      hasRecovered = true
      return stream.recoverMediaError()
    }
    onFailure(type === Library.ErrorTypes.NETWORK_ERROR)
  })
  stream.loadSource(address)
  stream.attachMedia(media)
  return () => stream.destroy()
}
