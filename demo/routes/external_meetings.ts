import { Hono } from 'hono'
import { html } from 'hono/html'
import { readFileSync } from 'node:fs'
import { renderHtmlPage } from './external_pages'

// Simulates two third-party services for online meetings.

/** This script runs in the browser, so it's a file of its own. */
const meetingScript = readFileSync(new URL('./meeting_script.js', import.meta.url), 'utf8')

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

export const createExternalMeetingRoutes = () =>
  new Hono()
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
