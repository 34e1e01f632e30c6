import { type Context, Hono } from 'hono'
import { html } from 'hono/html'
import { slideImages } from '../assets'
import { createHttpError, getRequestBody } from '../http'
import type { DemoState } from '../state'

/**
 * The `html` helper escapes interpolated strings, this one included. Quotes, ampersands and angle
 * brackets, such as the child combinator, would therefore reach the browser as entities and break
 * the rule that contains them.
 */
const style = `
  body { color: #22304a; font: 16px/1.6 system-ui, sans-serif; margin: 0 auto; max-width: 42rem; padding: 2rem 1.25rem }
  h1 { font-size: 1.6rem; line-height: 1.3 } img { max-width: 100% }
  button { background: #2c4a7c; border: 0; border-radius: 1.25rem; color: #fff; cursor: pointer; font: inherit; padding: .5rem 1.25rem }
`

/** Returns a response with a simple HTML page. */
export const renderHtmlPage = (context: Context, title: string, body: unknown) =>
  context.html(
    html`<!doctype html>
      <html lang="en">
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width" />
        <title>${title}</title>
        <style>
          ${style}
        </style>
        <h1>${title}</h1>
        ${body}
      </html>`,
  )

/**
 * The circle has a radius of 14 and moves from x = -20 to x = 820 in a view 800 wide. It is out of
 * sight at both ends, so the repetition shows no jump.
 */
const animation = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 800 450">
  <rect width="800" height="450" fill="#10182b"/><path d="M0 225h800" stroke="#31507f" stroke-width="46"/>
  <circle r="14" cy="225" fill="#ffc46b"><animate attributeName="cx" from="-20" to="820" dur="2s" repeatCount="indefinite"/></circle>
</svg>`

/**
 * Simulates pages of other websites: control panel, lessons, SCORM packages, slides, the viewer for Office files, and
 * links that sign the user in.
 */
export const createExternalPageRoutes = (state: DemoState) =>
  new Hono()
    .get('/redirect-control-pannel-v2/', (context) => {
      // A token that belongs to no user isn't an error here: the page is still sent, with the
      // request to sign in.
      const user = state.getUserByAccessToken(context.req.query('at') ?? '')
      return renderHtmlPage(
        context,
        'Control panel',
        html`<p>${user ? `Signed in as ${user.record.full_name}.` : 'Please sign in.'}</p>`,
      )
    })
    .get('/academy/office/', (context) => {
      // Keeps what follows the last slash, so `/media/files/plan.docx` gives the title
      // `plan.docx`. Without `src`, the split still yields one empty part, and the title is empty.
      const fileName = (context.req.query('src') ?? '').split('/').pop()
      return renderHtmlPage(
        context,
        `${fileName}`,
        html`<p>Here the platform’s viewer for Office files shows the document.</p>`,
      )
    })
    .get('/academy/lesson/', (context) =>
      renderHtmlPage(
        context,
        'Anatomy of a splice',
        html` <p>
            Two fibres, each thinner than a hair, are melted into one. What decides is the cut: smooth, clean and at a
            right angle.
          </p>
          <img src="/media/courses/fibre_installation.webp" alt="" />
          <p>Dust is the enemy. Clean first, cleave second, and never touch the end again.</p>`,
      ),
    )
    .get('/academy/slides/', (context) =>
      renderHtmlPage(
        context,
        'Slides of the field day',
        html` ${slideImages.slice(0, 3).map((url) => html`<p><img src="${url}" alt="" /></p>`)}`,
      ),
    )
    .get('/academy/animation/', (context) => context.body(animation, 200, { 'content-type': 'image/svg+xml' }))

    // SCORM packages report their completion to the server. The client asks the server whether a package is completed.
    .get('/academy/package/', (context) =>
      renderHtmlPage(
        context,
        'Splice it yourself',
        html` <p>Strip, clean, cleave, splice, test. Done all five?</p>
          <form method="post" action="/academy/package/finish/">
            <input type="hidden" name="user" value="${context.req.query('user') ?? ''}" />
            <input type="hidden" name="module" value="${context.req.query('module') ?? ''}" />
            <button>Finish</button>
          </form>`,
      ),
    )
    .post('/academy/package/finish/', (context) => {
      // Both values come from the hidden form fields and are strings. That is why the user's id is
      // converted to a number, and the activity's `type_id` is compared as a string.
      const { user: userId, module: lessonId } = getRequestBody(context)
      for (const course of state.courses.getRecords(Number(userId))) {
        const lesson = state.courses
          .getContent(course)
          .activities.find(({ type_slug, type_id }) => type_slug === 'scorm' && String(type_id) === lessonId)
        // The form doesn't say which course the module belongs to, so the search goes through the
        // user's courses and stops at the first one that contains it.
        if (!lesson) continue
        state.courses.updateActivity(course, lesson, { user_watch: true })
        return renderHtmlPage(context, 'Well done', html`<p>The package is finished.</p>`)
      }
      // Reached only if none of the user's courses contains the module.
      throw createHttpError(404)
    })

    // Other websites redirect their users to the client. A token in the URL signs the user in.
    .get('/academy/enter/:type/', (context) => {
      const { ana } = state.users
      // The values are functions so that only the requested kind of link starts a session or
      // creates a token. With plain strings, each request would do all three.
      const createPaths: Record<string, () => string> = {
        access: () => `login-redirect-v2?at=${encodeURIComponent(state.startSession(ana).access_token)}`,
        partner: () => `webservice-login/${state.createSignInToken(ana)}`,
        page: () => `news?token=${state.createSignInToken(ana)}`,
      }
      const createPath = createPaths[context.req.param('type')]
      // The path follows `#`, so the client's router reads it and the browser doesn't send it to
      // the server. A type without an entry, such as `other`, gets 404.
      return createPath ? context.redirect(`/#/${createPath()}`) : context.notFound()
    })
