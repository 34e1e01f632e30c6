import { Hono } from 'hono'
import { fields, find, refuse, signedIn } from '../http'
import type { Academy } from '../state'
import { complete } from './activities'

const won = 1
const forfeited = 3

const game = 'group_training/:id/group_training_game/:item_id/save_game/'

/** Games are judged in the client; only how one ended arrives here. */
export const games = (academy: Academy) =>
  new Hono().on('POST', [`/zandrel_courses/${game}`, `/zandrel_trails/trail/:id_trail/${game}`], (context) => {
    const course = find(context, academy.courses.of(signedIn(context).record.id))
    const played = academy.courses.contentOf(course).activities.find(({ type_activity, item_id }) => type_activity === 'game' && String(item_id) === context.req.param('item_id'))
    if (!played) throw refuse(404, { detail: 'No such game.' })
    const { status } = fields<{ status: number }>(context)
    if (status !== won && !(status === forfeited && played.allow_to_skip)) throw refuse(400, { detail: 'Not a way to end this game.' })
    complete(academy, course, played, { user_play: true })
    return context.json({})
  })
