import { Hono } from 'hono'
import { html } from 'hono/html'
import { registrationFormFields } from '../data/platform'
import type { DemoState } from '../state'

const style = `
  body { color: #22304a; font: 16px/1.5 system-ui, sans-serif; margin: 0 auto; max-width: 46rem; padding: 2rem 1.25rem 4rem }
  h1 { font-size: 1.75rem } h2 { font-size: 1.15rem; margin: 2.5rem 0 .5rem }
  table { border-collapse: collapse; width: 100% } th, td { border-bottom: 1px solid #dbe2ec; padding: .6rem .75rem .6rem 0; text-align: left; vertical-align: top }
  code { background: #eef2f7; border-radius: 4px; padding: .1rem .35rem }
  a { color: #2c4a7c } form { align-items: center; display: flex; gap: 1rem; justify-content: space-between; padding: .5rem 0 } form span + span { white-space: nowrap }
  button { background: #2c4a7c; border: 0; border-radius: 1.25rem; color: #fff; cursor: pointer; font: inherit; min-width: 7.5rem; padding: .4rem 1rem }
  button.on { background: #b3591c } .message { border-left: 3px solid #ee8f44; margin: .75rem 0; padding: .1rem 1rem; white-space: pre-line }
`

/** The settings that can be turned on and off on the page. */
const switches: [name: keyof DemoState['switches'], description: string][] = [
  ['maintenance', 'Maintenance: the sign-in page shows a notice instead of the form'],
  ['publicCatalogue', 'Public catalogue: visitors can see the courses without signing in'],
  ['approval', 'Approval: new accounts have to be approved, with a link in the messages below'],
  ['tradePartners', 'Trade partners: their users register with a number, such as Z-100 (Zestrel) or Q-100 (Quinlock)'],
  ['bucketStorage', 'Bucket storage: the client uploads files as form data, as for AWS instead of Azure'],
]

/** The live sessions that can be started and ended on the page. */
const liveSessions: [title: string, setLive: (state: DemoState, isLive: boolean) => void][] = [
  [
    'Webinar “Less waste: ten stores report”',
    ({ setEventStatus }, isLive) => setEventStatus('webinars', 1, isLive ? 1 : 4),
  ],
  [
    'Live class “Speak up: a voice class”',
    ({ setEventStatus }, isLive) => setEventStatus('live_classes', 1, isLive ? 1 : 4),
  ],
  [
    'Webinar of the face-to-face class “The new tills, in every way”',
    ({ setSessionLive }, isLive) => setSessionLive(13, 1, isLive),
  ],
  ['Online meeting of the same class', ({ setSessionLive }, isLive) => setSessionLive(13, 2, isLive)],
]

/** Pages of the client that aren't in any menu. Companies link to these pages in their own texts, such as news. */
const unlinkedPages = {
  'points-table': 'points table',
  events: 'programme events',
  'insert-sales': 'sales report',
  'upload-photos': 'photo report',
  'about-the-program': 'about the programme',
  'contact-us': 'contact',
}

/**
 * The page /academy/, for trying out the client. It shows the demo users, settings, and the e-mails
 * and text messages that were "sent".
 */
export const createDemoPageRoutes = (state: DemoState) =>
  new Hono()
    .get('/academy/', (context) =>
      context.html(
        html`<!doctype html>
          <html lang="en">
            <meta charset="utf-8" />
            <meta name="viewport" content="width=device-width" />
            <title>Demo server</title>
            <link rel="icon" href="/favicon.svg" />
            <style>
              ${style}
            </style>
            <h1>Demo server</h1>
            <p>
              This server replaces the learning platform’s API server. It keeps all data in memory, so a restart resets
              everything. <a href="/">Open the client</a>
            </p>
            <h2>Users</h2>
            <table>
              <tr>
                <th>User</th>
                <th>Password</th>
                <th>What you can try</th>
              </tr>
              ${Object.values(state.users).map(
                ({ username, password, about }) =>
                  html` <tr>
                    <td><code>${username}</code></td>
                    <td><code>${password}</code></td>
                    <td>${about}</td>
                  </tr>`,
              )}
            </table>
            <h2>Other ways to sign in</h2>
            <p>
              These links sign Ana in: <a href="/academy/enter/access/">from another website</a>,
              <a href="/academy/enter/partner/">from a partner</a>, <a href="/academy/enter/page/">to the news page</a>.
              Users of the partner programme have <a href="/#/ovrix-login-redirect">their own sign-in page</a>. The
              partner’s user <code>carla</code> can request an account on the page
              <a href="/#/first_access/">First access</a>.
            </p>
            <h2>Pages without a menu item</h2>
            <p>
              Sign in first:
              ${Object.entries(unlinkedPages).map(([path, name], index) => html`${index ? ', ' : ''}<a href="/#/${path}">${name}</a>`)}.
            </p>
            <p>
              The client looks different on phones. To see that, select a phone in the browser’s developer tools, then
              reload the page.
            </p>
            <h2>Settings</h2>
            ${switches.map(
              ([name, description]) =>
                html` <form method="post" action="/academy/switches/${name}/">
                  <span>${description}</span>
                  <button class="${state.switches[name] ? 'on' : ''}">
                    ${state.switches[name] ? 'Turn off' : 'Turn on'}
                  </button>
                </form>`,
            )}
            <form method="post" action="/academy/registration/">
              <span>Fields in the registration form</span>
              <span
                >${Object.entries(registrationFormFields).map(
                  ([amount, fields]) =>
                    html` <button
                      name="amount"
                      value="${amount}"
                      class="${state.registrationSettings.fields === fields ? 'on' : ''}"
                    >
                      ${amount}
                    </button>`,
                )}</span
              >
            </form>
            <h2>Live sessions</h2>
            ${liveSessions.map(
              ([title], index) =>
                html` <form method="post" action="/academy/transmissions/${index}/">
                  <span>${title}</span>
                  <span
                    ><button name="action" value="start">Start</button>
                    <button name="action" value="end">End</button></span
                  >
                </form>`,
            )}
            <h2>E-mails and text messages</h2>
            <div id="messages"></div>
            <script>
              const updateMessages = async () => {
                messages.innerHTML = await (await fetch('/academy/messages/')).text()
              }
              updateMessages()
              setInterval(updateMessages, 2000)
            </script>
          </html>`,
      ),
    )
    .get('/academy/messages/', (context) =>
      context.html(
        html`${state.sentMessages.length ? '' : 'No messages have been sent yet.'}
        ${state.sentMessages
          .toReversed()
          .map(
            ({ to, text, link }) =>
              html` <div class="message"><b>${to}</b> ${text}${link && html` <a href="${link}">${link}</a>`}</div>`,
          )}`,
      ),
    )
    .post('/academy/registration/', async (context) => {
      const { amount } = await context.req.parseBody()
      if (Object.hasOwn(registrationFormFields, String(amount)))
        state.registrationSettings.fields = registrationFormFields[amount as keyof typeof registrationFormFields]
      return context.redirect('/academy/', 303)
    })
    .post('/academy/transmissions/:index{[0-9]+}/', async (context) => {
      const { action } = await context.req.parseBody()
      const [, setLive] = liveSessions[Number(context.req.param('index'))] ?? []
      setLive?.(state, action === 'start')
      return context.redirect('/academy/', 303)
    })
    .post('/academy/switches/:name/', (context) => {
      const name = context.req.param('name') as keyof DemoState['switches']
      if (Object.hasOwn(state.switches, name)) state.switches[name] = !state.switches[name]
      return context.redirect('/academy/', 303)
    })
