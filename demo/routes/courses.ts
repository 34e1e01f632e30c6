import { type Context, Hono } from 'hono'
import { createHttpError, findRequestedRecord, getRequestBody, getSignedInUser } from '../http'
import type { DemoState } from '../state'

const courseUrl = '/zandrel_courses/group_training/:id'

/** Routes that only exist for online courses: started courses, questions to the course's owner, and SCORM lessons. */
export function createCourseRoutes(state: DemoState): Hono {
  const getCourses = (context: Context) => state.courses.getRecords(getSignedInUser(context).record.id)

  return new Hono()
    .get('/zandrel_courses/group_trainings/group_training_keep_watching/', (context) => {
      const startedCourses = getCourses(context)
        .filter((record) => record.keep_watching && !state.courses.getProgress(record).resultDate)
        .map(state.courses.toResponse)
      return context.json(context.req.query('page_type') === 'home' ? startedCourses.slice(0, 3) : startedCourses)
    })
    .post(`${courseUrl}/send_doubt_email/`, (context) => {
      const { title, has_owner } = findRequestedRecord(context, getCourses(context))
      const { message } = getRequestBody(context)
      if (!has_owner || !message)
        throw createHttpError(400, { detail: 'The course has no owner, or the message is empty.' })
      state.sentMessages.push({ to: `The owner of “${title}”`, text: message })
      return context.json({})
    })
    .get(`${courseUrl}/group_training_module/:item_id/player_scorm_cloud/`, (context) => {
      const { activities } = state.courses.getContent(findRequestedRecord(context, getCourses(context)))
      const lesson = activities.find(({ item_id }) => String(item_id) === context.req.param('item_id'))
      if (!lesson) throw createHttpError(404, { detail: 'The lesson doesn’t exist.' })
      return context.json({ resource_scorm_cloud: `${lesson.resource_scorm_cloud}?launch=${Date.now()}` })
    })
}
