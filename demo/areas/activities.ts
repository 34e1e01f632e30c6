import { type Context, Hono } from 'hono'
import { type AcademyActivity, isDone } from '../data/activities'
import type { AcademyCourse } from '../data/courses'
import { fields, find, refuse, signedIn } from '../http'
import type { Academy } from '../state'

const trail = '/zandrel_trails/trail/:id_trail/group_training/:id'
const course = '/zandrel_courses/group_training/:id'
/** The same answers, for a course by itself and inside a trail. */
const both = (rest: string) => [`${course}/${rest}/`, `${trail}/${rest}/`]

/** A course's pages and what a learner does in it. */
export function activities(academy: Academy) {
  const ofLearner = (context: Context) => find(context, academy.courses.of(signedIn(context).record.id))
  const content = (context: Context) => academy.courses.contentOf(ofLearner(context))

  return new Hono()
    .on('GET', ['/zandrel_courses/group_trainings/:id/', `${trail}/`], (context) => {
      const course = ofLearner(context)
      return context.json({ ...course, qty_topics: academy.forum.of(course.id).length })
    })
    .on('GET', both('get_group_training_activities'), (context) => context.json(content(context).activities))
    .on('GET', both('get_group_training_evaluations'), (context) => context.json(content(context).evaluations))
    .on('GET', both('get_group_training_materials_list'), (context) => context.json(content(context).materials))

    .post('/zandrel_courses/group_trainings/:id/group_training_user_subscribe/', (context) => {
      const record = ofLearner(context)
      if (record.is_mandatory || record.is_subscribed || record.user_progress > 0) throw refuse(400, { detail: 'Not yours to change.' })
      record.is_self_subscribed = !record.is_self_subscribed
      return context.json({})
    })

    .on('POST', both('set_group_training_module_user_progress'), (context) => {
      const { id_group_training_module, ...progress } = fields(context)
      const activity = content(context).activities.find(({ type_activity, type_id }) => type_activity === 'module' && String(type_id) === id_group_training_module)
      if (!activity) throw refuse(404, { detail: 'No such module.' })
      return context.json(follow(academy, ofLearner(context), activity, progress))
    })
}

/** Notes how far a module was followed. Media are done at their end, decks at their last page, anything else once opened. */
function follow(academy: Academy, record: AcademyCourse, activity: AcademyActivity, progress: Record<string, string | undefined>) {
  const { current_time, total_time, current_slide, total_slides } = progress
  if (current_time !== undefined) activity.current_time = Number(current_time)
  if (current_slide !== undefined) activity.current_slide = Number(current_slide)
  const isAtEnd = current_time !== undefined ? Number(total_time) > 0 && Number(current_time) >= Number(total_time) - 1
    : current_slide !== undefined ? current_slide === total_slides
      // A package tells by itself when it is finished.
      : activity.type_slug !== 'scorm'
  complete(academy, record, activity, { user_watch: Boolean(activity.user_watch) || isAtEnd })
  return { total_slides: Number(total_slides ?? 0) }
}

/** Changes an activity and draws the consequences for the course: progress, evaluations, result. */
export function complete(academy: Academy, record: AcademyCourse, activity: AcademyActivity, change: Partial<AcademyActivity>) {
  Object.assign(activity, change)
  const { activities, evaluations } = academy.courses.contentOf(record)
  const done = activities.filter(isDone).length
  record.keep_watching = true
  record.user_progress = Math.round((100 * done) / activities.length)
  for (const evaluation of evaluations) evaluation.allowed_to_answer = done === activities.length && !evaluation.answered
  if (done < activities.length || !evaluations.every(isDone) || record.group_training_user_result_date) return
  Object.assign(record, { group_training_user_result_status: 1, user_result: 'approved', group_training_user_result_date: new Date().toISOString() })
}
