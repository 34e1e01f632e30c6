import type { GroupTrainingRecord } from '@/api/courses'
import { isDone, makeContent } from '../data/activities'
import { type AcademyCourse, makeCourses } from '../data/courses'
import type { createForum } from '../data/forum'
import { createKind } from './kind'

const course = '/zandrel_courses/group_training/:id'
const inTrail = '/zandrel_trails/trail/:id_trail/group_training/:id'
const both = (rest: string) => [`${course}/${rest}/`, `${inTrail}/${rest}/`]
const test = `${course}/group_training_test/:type_id/`

export const createCourses = (forum: ReturnType<typeof createForum>) => createKind<AcademyCourse, GroupTrainingRecord>({
  make: makeCourses,
  addresses: {
    list: '/zandrel_courses/group_trainings/',
    available: '/zandrel_courses/group_trainings_available/',
    record: ['/zandrel_courses/group_trainings/:id/', `${inTrail}/`],
    like: `${course}/like_group_training/`,
    favorite: `${course}/set_group_training_user_favorite/`,
    reviews: `${course}/get_group_training_user_stars/`,
    review: `${course}/set_group_training_user_star/`,
    enrolment: '/zandrel_courses/group_trainings/:id/group_training_user_subscribe/',
    activities: both('get_group_training_activities'),
    evaluations: both('get_group_training_evaluations'),
    materials: both('get_group_training_materials_list'),
    material: both('group_training_material/:material_id'),
    materialDownload: both('group_training_material/:material_id/request_group_training_material_download'),
    certificate: `${course}/get_group_training_user_result_certificate/`,
    progress: both('set_group_training_module_user_progress'),
    test,
    attempt: `${test}group_training_test_user_result/:result_id/`,
    evaluation: `${course}/group_training_evaluation/:evaluation_id/submit/`,
    game: both('group_training_game/:item_id/save_game'),
  },
  foundAs: 'trainings',
  reviews: { list: 'group_training_user_stars', own: 'group_training_user_starred' },
  tests: { prefix: 'group_training_test', question: 'id' },
  evaluations: { prefix: 'group_training_evaluation', list: 'evaluation_questions', sent: 'evaluation_questions' },

  shown: (record, { activities, evaluations, materials }) => ({
    ...record,
    qty_group_training_activities: activities.length,
    qty_group_training_evaluations: evaluations.length,
    qty_group_training_materials: materials.length,
    qty_topics: forum.of(record.id).length,
  }),
  picture: ({ group_training_images: [first] }) => first?.image_url,
  standing: ({ user_progress, user_result, group_training_user_result_date: date }) =>
    ({ progress: date ? 100 : user_progress, result: date ? user_result as 'approved' : null, date }),

  content(record, learner) {
    const content = makeContent(record)
    for (const activity of content.activities!) if (activity.scorm_url) activity.scorm_url += `?learner=${learner}&module=${activity.type_id}`
    return content
  },
  settle(record, { activities, evaluations }) {
    const done = activities.filter(isDone).length
    record.keep_watching = true
    record.user_progress = Math.round((100 * done) / activities.length)
    for (const evaluation of evaluations) evaluation.allowed_to_answer = done === activities.length && !evaluation.answered
    if (done === activities.length && evaluations.every(isDone) && !record.group_training_user_result_date) end(record, 'approved')
  },
  fail: (record) => end(record, 'reproved'),
  restart: (record) => { record.user_progress = 0 },
})

const end = (record: AcademyCourse, user_result: 'approved' | 'reproved') => Object.assign(record, {
  user_result, group_training_user_result_status: user_result === 'approved' ? 1 : 2, group_training_user_result_date: new Date().toISOString(),
})
