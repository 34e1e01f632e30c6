import { Hono } from 'hono'
import { html } from 'hono/html'
import { renderHtmlPage } from './external_pages'

// Simulates third-party services: a live stream that never ends, and two services for online meetings.

// --- Live stream ---

const segmentSeconds = 5
/** Number of files per track in `demo/assets/stream`. The live stream repeats these files endlessly. */
const segmentCount = 8
/** Number of segments in a playlist. Users can rewind the live stream by this number of segments. */
const playlistLength = 6

const mainPlaylist = `#EXTM3U
#EXT-X-VERSION:7
#EXT-X-MEDIA:TYPE=AUDIO,GROUP-ID="sound",NAME="sound",DEFAULT=YES,URI="sound/"
#EXT-X-STREAM-INF:BANDWIDTH=182600,RESOLUTION=640x360,CODECS="avc1.64001f,mp4a.40.2",AUDIO="sound"
high/
`

/** Returns the current HLS playlist of an audio or video track. */
function createTrackPlaylist(track: string) {
  const lastSegment = Math.floor(Date.now() / 1000 / segmentSeconds)
  const firstSegment = lastSegment - playlistLength + 1
  const segments = Array.from({ length: playlistLength }, (_, index) => firstSegment + index)
  return [
    '#EXTM3U',
    '#EXT-X-VERSION:7',
    `#EXT-X-TARGETDURATION:${segmentSeconds}`,
    `#EXT-X-MEDIA-SEQUENCE:${firstSegment}`,
    `#EXT-X-DISCONTINUITY-SEQUENCE:${Math.floor(firstSegment / segmentCount)}`,
    `#EXT-X-MAP:URI="/media/stream/${track}.mp4"`,
    ...segments.flatMap((segment) => [
      // Tell the player where the stream starts again with the first file.
      ...(segment % segmentCount === 0 && segment !== firstSegment ? ['#EXT-X-DISCONTINUITY'] : []),
      `#EXT-X-PROGRAM-DATE-TIME:${new Date(segment * segmentSeconds * 1000).toISOString()}`,
      `#EXTINF:${segmentSeconds}.0,`,
      `/media/stream/${track}_${segment % segmentCount}.m4s`,
    ]),
    '',
  ].join('\n')
}

// --- Meetings ---

/** Simulates the script of the meeting service (Jitsi). Contains only the methods that the client calls. */
const meetingScript = `
  window.JitsiMeetExternalAPI = class {
    constructor(host, { parentNode, roomName, configOverwrite }) {
      this.handlers = {}
      this.frame = document.createElement('iframe')
      Object.assign(this.frame, { title: configOverwrite.subject ?? 'Meeting', allow: 'camera; microphone; fullscreen', style: 'border: 0; height: 100%; width: 100%' })
      this.frame.src = '/academy/meeting/room/?' + new URLSearchParams({ room: roomName, title: configOverwrite.subject ?? '' })
      this.queuedCommands = []
      this.onMessage = ({ source, data }) => {
        if (source !== this.frame.contentWindow) return
        if (data.event === 'ready') {
          for (const command of this.queuedCommands) source.postMessage(command, '*')
          this.queuedCommands = undefined
        }
        for (const handler of this.handlers[data.event] ?? []) handler(data.details ?? {})
      }
      addEventListener('message', this.onMessage)
      parentNode.append(this.frame)
    }
    addListener(event, handler) { (this.handlers[event] ??= []).push(handler) }
    executeCommand(name, value) {
      if (this.queuedCommands) this.queuedCommands.push({ name, value })
      else this.frame.contentWindow.postMessage({ name, value }, '*')
    }
    dispose() {
      removeEventListener('message', this.onMessage)
      this.frame.remove()
    }
  }`

const meetingRoom = html` <p id="participant"></p>
  <p>Your camera and microphone are off.</p>
  <button>Leave</button>
  <p id="colleague" hidden>Lia Prado is here too.</p>
  <script>
    const notifyClient = (event, details) => parent.postMessage({ event, details }, '*')
    addEventListener('message', ({ data: { name, value } }) => {
      if (name === 'displayName') participant.textContent = value + ' is here.'
    })
    document.querySelector('button').onclick = () => notifyClient('readyToClose')
    notifyClient('ready')
    setTimeout(() => {
      colleague.hidden = false
      notifyClient('participantJoined', { displayName: 'Lia Prado' })
    }, 1500)
  </script>`

const playlistType = 'application/vnd.apple.mpegurl'

export const createExternalMeetingRoutes = () =>
  new Hono()
    .get('/academy/live/', (context) => context.body(mainPlaylist, 200, { 'content-type': playlistType }))
    .get('/academy/live/:track{high|sound}/', (context) =>
      context.body(createTrackPlaylist(context.req.param('track')), 200, {
        'content-type': playlistType,
        'cache-control': 'no-store',
      }),
    )
    .get('/academy/meeting/', (context) => context.body(meetingScript, 200, { 'content-type': 'text/javascript' }))
    .get('/academy/meeting/room/', (context) =>
      renderHtmlPage(context, context.req.query('title') || 'Meeting', meetingRoom),
    )
    .get('/academy/attendee/', (context) =>
      renderHtmlPage(
        context,
        'Your class',
        html`<p>${context.req.query('name')}, you are in the second meeting service.</p>`,
      ),
    )
