import type { PresentialEventRecord } from '@/api/events'
import { type AcademyPresential, makePresentials } from '../data/events'
import { classContent, sessionsOf } from '../data/event_contents'
import { createKind } from './kind'
import { resultOf } from './webinars'

const presential = '/zandrel_presential/presential'
const inTrail = '/zandrel_trails/trail/:id_trail/presential_event_catalog/:id_catalog/presential/:id'
const both = (rest: string) => [`${presential}/:id/${rest}/`, `${inTrail}/${rest}/`]

export const createPresentials = () => createKind<AcademyPresential, PresentialEventRecord>({
  make: makePresentials,
  addresses: {
    list: `${presential}/`,
    registrations: `${presential}/list_presentials_subscribed/`,
    record: [`${presential}/:id/`, `${inTrail}/`],
    registration: [`${presential}/:id/save_subscription/`, `${inTrail}/save_subscription/`],
    like: `${presential}/:id/like_presential_event/`,
    reviews: `${presential}/:id/get_presential_event_user_stars/`,
    review: `${presential}/:id/set_presential_event_user_star/`,
    activities: both('get_presential_activities'),
    evaluations: both('get_presential_evaluations'),
    materials: both('get_presential_materials'),
    material: [`${presential}/:id/presential_material/:material_id/`, `${inTrail}/presential_event_material/:material_id/`],
    materialDownload: both('presential_event_material/:material_id/request_presential_event_material_download'),
    session: both('presential_event_date/:event_id'),
    opening: `${presential}/:id/presential_event_date/:event_id/open_class/`,
    joining: `${presential}/:id/presential_event_date/:event_id/join_as_attendee/`,
    test: both('presential_event_date/:event_id/test/:type_id'),
    attempt: both('presential_event_date/:event_id/test/:type_id/result/:result_id'),
    evaluation: `${presential}/:id/presential_event_evaluation/:evaluation_id/submit/`,
    certificate: both('get_presential_event_user_result_certificate'),
  },
  foundAs: 'events',
  reviews: { list: 'presential_event_user_stars', own: 'presential_event_user_starred' },
  tests: { prefix: 'presential_event_date_test', question: 'id' },
  evaluations: { prefix: 'presential_event_evaluation', list: 'presential_event_evaluation_questions', sent: 'evaluation_questions' },
  content: classContent,
  listed: sessionsOf,
  registration: { flag: 'user_subscribed', seats: 'qty_vacancies' },
  shown: (record, { evaluations, materials }) => ({
    ...record,
    qty_presential_activities: record.event_dates.length,
    qty_presential_evaluations: evaluations.length,
    qty_presential_materials: materials.length,
  }),
  facts: ({ status }) => ({ status: status >= 6 ? 8 : 2 }),
  standing: ({ presential_event_user_result_status: status, presential_event_user_result_date: date }) => resultOf(status, date),
})
