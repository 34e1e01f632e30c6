import { type Context, Hono } from 'hono'
import { certificate } from '../assets'
import { drawnPages } from '../data/lessons'
import { fields, find, refuse, signedIn } from '../http'
import type { Academy } from '../state'

const course = '/zandrel_courses/group_training/:id'
const material = 'group_training_material/:material_id'
const both = (rest: string) => [`${course}/${rest}/`, `/zandrel_trails/trail/:id_trail/group_training/:id/${rest}/`]

/** What a course has beside its lessons: files, a certificate, an owner who answers questions. */
export function courseExtras(academy: Academy) {
  const ofLearner = (context: Context) => find(context, academy.courses.of(signedIn(context).record.id))
  const materialOf = (context: Context) => find(context, academy.courses.contentOf(ofLearner(context)).materials, 'material_id')

  return new Hono()
    .on('GET', both(material), (context) => {
      const file = materialOf(context)
      return context.json({ ...file, file_preview: file.extension === 'pdf' ? drawnPages : [] })
    })
    .on('GET', both(`${material}/request_group_training_material_download`), (context) => {
      materialOf(context).hits++
      return context.json({})
    })
    .get(`${course}/get_group_training_user_result_certificate/`, (context) => {
      if (ofLearner(context).group_training_user_result_status !== 1) throw refuse(404, { detail: 'No certificate yet.' })
      return context.json({ image: certificate })
    })
    .post(`${course}/send_doubt_email/`, (context) => {
      const { title, has_owner } = ofLearner(context)
      const { message } = fields(context)
      if (!has_owner || !message) throw refuse(400, { detail: 'Nobody to ask, or nothing to say.' })
      academy.messages.push({ to: `The owner of “${title}”`, text: message })
      return context.json({})
    })
    .get(`${course}/group_training_module/:item_id/player_scorm_cloud/`, (context) => {
      const { activities } = academy.courses.contentOf(ofLearner(context))
      const activity = activities.find(({ item_id }) => String(item_id) === context.req.param('item_id'))
      if (!activity) throw refuse(404, { detail: 'No such package.' })
      return context.json({ resource_scorm_cloud: `${activity.resource_scorm_cloud}?launch=${Date.now()}` })
    })
}
