import { type Context, Hono } from 'hono'
import { certificate } from '../assets'
import type { AcademyTrail } from '../data/trails'
import { find, page, refuse, signedIn } from '../http'
import { type Listed, listPage } from '../list_page'
import type { Academy } from '../state'

const root = '/zandrel_trails/trails'

/** Trails: found, joined, followed and finished. What is in them stands with its own kind. */
export function trails(academy: Academy) {
  const learnerId = (context: Context) => signedIn(context).record.id
  const ofLearner = (context: Context) => find(context, academy.trails.of(learnerId(context)))
  const record = (context: Context, trail: AcademyTrail) => academy.trails.recordOf(trail, learnerId(context))
  const all = (context: Context) => academy.trails.of(learnerId(context)).map((trail) => record(context, trail))

  const progressOf = (trail: ReturnType<typeof record>) => (trail.user_result_date ? 'finished' : trail.user_trail_progress > 0 ? 'in-progress' : 'to-do')
  const isEnrolled = ({ is_subscribed, is_self_subscribed }: ReturnType<typeof record>) => is_subscribed || is_self_subscribed
  const facts = (trail: ReturnType<typeof record>): Listed => ({
    ...academy.trails.find(trail.id),
    isBookmarked: trail.is_favorited,
    isMandatory: trail.is_mandatory,
    isEnrolled: isEnrolled(trail),
    progress: progressOf(trail),
  })

  return new Hono()
    // What is locked stays locked, whatever address is tried.
    .use('/zandrel_trails/trail/:id_trail/group_training/:id/*', async (context, next) => {
      const trail = record(context, find(context, academy.trails.of(learnerId(context)), 'id_trail'))
      const entry = trail.trail_complete_contents.find((entry) => entry.content_type === 'group_training' && String(entry.content_id) === context.req.param('id'))
      const isOpen = entry && !entry.is_hierarchy_blocked && !entry.availability_date_block && trail.is_allowed
      if (!isOpen || !(trail.is_mandatory || isEnrolled(trail))) throw refuse(404, { detail: 'Not open yet.' })
      await next()
    })

    .get(`${root}/`, (context) => listPage(context, all(context), facts))
    .get(`${root}/trails_keep_watching/`, (context) =>
      context.json(all(context).filter((trail) => progressOf(trail) === 'in-progress' && (trail.is_mandatory || isEnrolled(trail)))))
    .get(`${root}/trails_available/`, (context) => page(context, all(context).toReversed()))
    .get(`${root}/:id/`, (context) => context.json(record(context, ofLearner(context))))

    .post(`${root}/:id/trail_user_subscribe/`, (context) => {
      const trail = ofLearner(context)
      if (trail.is_mandatory || trail.is_subscribed || (trail.is_self_subscribed && record(context, trail).user_trail_progress > 0)) {
        throw refuse(400, { detail: 'Not yours to change.' })
      }
      trail.is_self_subscribed = !trail.is_self_subscribed
      return context.json({})
    })
    .post(`${root}/:id/get_trail_user_result_certificate/`, (context) => {
      if (record(context, ofLearner(context)).user_result_status !== 'approved') throw refuse(404, { detail: 'No certificate yet.' })
      return context.json({ image: certificate })
    })
}
