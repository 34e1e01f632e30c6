import { type Context, Hono } from 'hono'
import type { TrailContentRecords } from '@/api/trails'
import { certificateImage } from '../assets'
import type { DemoLearningTrail } from '../data/trails'
import { createHttpError, findRequestedRecord, getSignedInUser } from '../http'
import type { DemoState } from '../state'

/** Maps a part of the URL to a content type. For example, "/trail/1/webcasts/2" is the URL of a `webcast`. */
const contentTypesByPathSegment: Record<string, keyof TrailContentRecords> = {
  group_training: 'group_training',
  webcasts: 'webcast',
  webcast: 'webcast',
  live_class: 'live_class',
  presential_event_catalog: 'presential_event_catalog',
  news: 'news',
  library_file: 'library_file',
  podcast: 'podcast',
}

const isEnrolled = ({ is_mandatory, is_subscribed, is_self_subscribed }: DemoLearningTrail) =>
  is_mandatory || is_subscribed || is_self_subscribed

/**
 * Routes that only exist for learning trails: the check for locked content, the list of started
 * trails, and certificates.
 */
export function createLearningTrailRoutes(state: DemoState): Hono {
  const getTrails = (context: Context) => state.trails.getRecords(getSignedInUser(context).record.id)

  function needsEnrolment(context: Context) {
    const { id_user_client_selected: companyId } = getSignedInUser(context).record
    return Object.values(state.companies).find(({ id }) => id === companyId)?.use_trail_subscription
  }

  function isStarted(trail: DemoLearningTrail) {
    const { progress, resultDate } = state.trails.getProgress(trail)
    return isEnrolled(trail) && progress > 0 && !resultDate
  }

  return (
    new Hono()
      // Reject requests for locked content. Otherwise, users could open it by typing the URL.
      .use('/zandrel_trails/trail/:id_trail/:segment/:id/*', async (context, next) => {
        const trail = findRequestedRecord(context, getTrails(context), 'id_trail')
        const contentType = contentTypesByPathSegment[context.req.param('segment')]
        const item = state.trails
          .toResponse(trail)
          .trail_complete_contents?.find(
            ({ content_type, content_id }) =>
              content_type === contentType && String(content_id) === context.req.param('id'),
          )
        const isLocked = !item || item.is_hierarchy_blocked || item.availability_date_block
        if (isLocked || (needsEnrolment(context) && !isEnrolled(trail)))
          throw createHttpError(404, { detail: 'The content is locked.' })
        await next()
      })
      .get('/zandrel_trails/trails/trails_keep_watching/', (context) =>
        context.json(getTrails(context).filter(isStarted).map(state.trails.toResponse)),
      )
      .post('/zandrel_trails/trails/:id/get_trail_user_result_certificate/', (context) => {
        const { result } = state.trails.getProgress(findRequestedRecord(context, getTrails(context)))
        if (result !== 'approved') throw createHttpError(404, { detail: 'The user has no certificate yet.' })
        return context.json({ image: certificateImage })
      })
  )
}
