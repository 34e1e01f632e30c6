import type { PresentialEventRecord } from '@/api/events'
import { createFaceToFaceClassRecords, type DemoFaceToFaceClass } from '../data/events'
import { createFaceToFaceClassContent, toClassSessionsResponse } from '../data/event_contents'
import { classStatuses } from '../data/status_codes'
import { createContentRepository } from './content_repository'
import { getEventProgress } from './webinars'

const presentialUrl = '/zandrel_presential/presential'
const trailUrl = '/zandrel_trails/trail/:id_trail/presential_event_catalog/:id_catalog/presential/:id'
/** Returns two URLs: for a class, and for a class inside a learning trail. */
const createUrls = (path: string) => [`${presentialUrl}/:id/${path}/`, `${trailUrl}/${path}/`]

export const createFaceToFaceClassRepository = () =>
  createContentRepository<DemoFaceToFaceClass, PresentialEventRecord>({
    createRecords: createFaceToFaceClassRecords,
    urls: {
      list: `${presentialUrl}/`,
      registrations: `${presentialUrl}/list_presentials_subscribed/`,
      record: [`${presentialUrl}/:id/`, `${trailUrl}/`],
      registration: createUrls('save_subscription'),
      like: `${presentialUrl}/:id/like_presential_event/`,
      reviews: `${presentialUrl}/:id/get_presential_event_user_stars/`,
      review: `${presentialUrl}/:id/set_presential_event_user_star/`,
      activities: createUrls('get_presential_activities'),
      evaluations: createUrls('get_presential_evaluations'),
      materials: createUrls('get_presential_materials'),
      material: [
        `${presentialUrl}/:id/presential_material/:material_id/`,
        `${trailUrl}/presential_event_material/:material_id/`,
      ],
      materialDownload: createUrls('presential_event_material/:material_id/request_presential_event_material_download'),
      session: createUrls('presential_event_date/:event_id'),
      open: `${presentialUrl}/:id/presential_event_date/:event_id/open_class/`,
      join: `${presentialUrl}/:id/presential_event_date/:event_id/join_as_attendee/`,
      test: createUrls('presential_event_date/:event_id/test/:type_id'),
      testResult: createUrls('presential_event_date/:event_id/test/:type_id/result/:result_id'),
      evaluation: `${presentialUrl}/:id/presential_event_evaluation/:evaluation_id/submit/`,
      certificate: createUrls('get_presential_event_user_result_certificate'),
    },
    searchResultField: 'events',
    reviewFields: { allReviews: 'presential_event_user_stars', ownReview: 'presential_event_user_starred' },
    testFields: { prefix: 'presential_event_date_test', questionId: 'id' },
    evaluationFields: {
      prefix: 'presential_event_evaluation',
      questions: 'presential_event_evaluation_questions',
      answers: 'evaluation_questions',
    },
    createContent: createFaceToFaceClassContent,
    toActivitiesResponse: toClassSessionsResponse,
    eventRegistration: { isRegistered: 'user_subscribed', freeSeats: 'qty_vacancies' },
    toResponse: (record, { evaluations, materials }) => ({
      ...record,
      qty_presential_activities: record.event_dates.length,
      qty_presential_evaluations: evaluations.length,
      qty_presential_materials: materials.length,
    }),
    // The filter has two values: "finished" (also for rejected and cancelled classes), and "scheduled" for all others.
    getFilterValues: ({ status }) => ({
      status: status >= classStatuses.rejected ? classStatuses.finished : classStatuses.scheduled,
    }),
    getProgress: ({ presential_event_user_result_status: status, presential_event_user_result_date: date }) =>
      getEventProgress(status, date),
  })

export type FaceToFaceClassRepository = ReturnType<typeof createFaceToFaceClassRepository>
