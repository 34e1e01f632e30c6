import { Hono } from 'hono'
import { html } from 'hono/html'
import { page } from './outside_pages'

// In place of the outside services: a live stream without end, and two ways to meet.

// --- The stream ---

const seconds = 5
/** Pieces of the film in `demo/assets/stream`, which begins anew after its last one. */
const pieces = 8
/** How much of the past a player may still ask for. */
const shown = 6

const playlist = `#EXTM3U
#EXT-X-VERSION:7
#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID="sound",NAME="sound",DEFAULT=YES,URI="sound/"
#EXT-X-STREAM-INF:BANDWIDTH=182600,RESOLUTION=640x360,CODECS="avc1.64001f,mp4a.40.2",AUDIO="sound"
high/
`

/** What has been sent of a track until now. */
function sentPieces(track: string) {
  const last = Math.floor(Date.now() / 1000 / seconds)
  const first = last - shown + 1
  const lines = Array.from({ length: shown }, (_, index) => first + index).flatMap((number) => [
    ...(number % pieces === 0 && number !== first ? ['#EXT-X-DISCONTINUITY'] : []),
    `#EXT-X-PROGRAM-DATE-TIME:${new Date(number * seconds * 1000).toISOString()}`,
    `#EXTINF:${seconds}.0,`,
    `/media/stream/${track}_${number % pieces}.m4s`,
  ])
  return ['#EXTM3U', '#EXT-X-VERSION:7', `#EXT-X-TARGETDURATION:${seconds}`, `#EXT-X-MEDIA-SEQUENCE:${first}`,
    `#EXT-X-DISCONTINUITY-SEQUENCE:${Math.floor(first / pieces)}`, `#EXT-X-MAP:URI="/media/stream/${track}.mp4"`, ...lines, ''].join('\n')
}

// --- The rooms ---

/** The meeting service's script, as far as the client uses it. Its room is a page in a frame. */
const meetingScript = `
  window.JitsiMeetExternalAPI = class {
    constructor(host, { parentNode, roomName, configOverwrite }) {
      this.handlers = {}
      this.frame = document.createElement('iframe')
      Object.assign(this.frame, { title: configOverwrite.subject ?? 'Meeting', allow: 'camera; microphone; fullscreen', style: 'border: 0; height: 100%; width: 100%' })
      this.frame.src = '/academy/meeting/room/?' + new URLSearchParams({ room: roomName, title: configOverwrite.subject ?? '' })
      this.waiting = []
      this.hear = ({ source, data }) => {
        if (source !== this.frame.contentWindow) return
        if (data.event === 'ready') {
          for (const command of this.waiting) source.postMessage(command, '*')
          this.waiting = undefined
        }
        for (const handler of this.handlers[data.event] ?? []) handler(data.details ?? {})
      }
      addEventListener('message', this.hear)
      parentNode.append(this.frame)
    }
    addListener(event, handler) { (this.handlers[event] ??= []).push(handler) }
    executeCommand(name, value) {
      if (this.waiting) this.waiting.push({ name, value })
      else this.frame.contentWindow.postMessage({ name, value }, '*')
    }
    dispose() {
      removeEventListener('message', this.hear)
      this.frame.remove()
    }
  }`

const room = html`
  <p id="learner"></p>
  <p>Your camera and microphone are off.</p>
  <button>Leave</button>
  <p id="colleague" hidden>Lia Prado is here too.</p>
  <script>
    const tell = (event, details) => parent.postMessage({ event, details }, '*')
    addEventListener('message', ({ data: { name, value } }) => { if (name === 'displayName') learner.textContent = value + ' is here.' })
    document.querySelector('button').onclick = () => tell('readyToClose')
    tell('ready')
    setTimeout(() => {
      colleague.hidden = false
      tell('participantJoined', { displayName: 'Lia Prado' })
    }, 1500)
  </script>`

export const outsideMeetings = () => new Hono()
  .get('/academy/live/', (context) => context.body(playlist, 200, { 'content-type': 'application/vnd.apple.mpegurl' }))
  .get('/academy/live/:track{high|sound}/', (context) => context.body(sentPieces(context.req.param('track')), 200, { 'content-type': 'application/vnd.apple.mpegurl', 'cache-control': 'no-store' }))
  .get('/academy/meeting/', (context) => context.body(meetingScript, 200, { 'content-type': 'text/javascript' }))
  .get('/academy/meeting/room/', (context) => page(context, context.req.query('title') || 'Meeting', room))
  .get('/academy/attendee/', (context) => page(context, 'Your class', html`<p>${context.req.query('name')}, you are in the second meeting service.</p>`))
