import type { GroupTrainingRecord } from '@/api/courses'
import { isActivityCompleted } from '../data/activities'
import { createCourseContent } from '../data/course_contents'
import { createCourseRecords, type DemoCourse } from '../data/courses'
import type { CourseForums } from '../data/forum'
import { resultStatuses } from '../data/status_codes'
import { createContentRepository } from './content_repository'

const courseUrl = '/zandrel_courses/group_training/:id'
const trailUrl = '/zandrel_trails/trail/:id_trail/group_training/:id'
/** Returns two URLs: for a course, and for a course inside a learning trail. */
const createUrls = (path: string) => [`${courseUrl}/${path}/`, `${trailUrl}/${path}/`]
const testUrl = `${courseUrl}/group_training_test/:type_id/`

export const createCourseRepository = (forums: CourseForums) =>
  createContentRepository<DemoCourse, GroupTrainingRecord>({
    createRecords: createCourseRecords,
    urls: {
      list: '/zandrel_courses/group_trainings/',
      available: '/zandrel_courses/group_trainings_available/',
      record: ['/zandrel_courses/group_trainings/:id/', `${trailUrl}/`],
      like: `${courseUrl}/like_group_training/`,
      favorite: `${courseUrl}/set_group_training_user_favorite/`,
      reviews: `${courseUrl}/get_group_training_user_stars/`,
      review: `${courseUrl}/set_group_training_user_star/`,
      enrolment: '/zandrel_courses/group_trainings/:id/group_training_user_subscribe/',
      activities: createUrls('get_group_training_activities'),
      evaluations: createUrls('get_group_training_evaluations'),
      materials: createUrls('get_group_training_materials_list'),
      material: createUrls('group_training_material/:material_id'),
      materialDownload: createUrls('group_training_material/:material_id/request_group_training_material_download'),
      certificate: `${courseUrl}/get_group_training_user_result_certificate/`,
      progress: createUrls('set_group_training_module_user_progress'),
      test: testUrl,
      testResult: `${testUrl}group_training_test_user_result/:result_id/`,
      evaluation: `${courseUrl}/group_training_evaluation/:evaluation_id/submit/`,
      game: createUrls('group_training_game/:item_id/save_game'),
    },
    searchResultField: 'trainings',
    reviewFields: { allReviews: 'group_training_user_stars', ownReview: 'group_training_user_starred' },
    testFields: { prefix: 'group_training_test', questionId: 'id' },
    evaluationFields: {
      prefix: 'group_training_evaluation',
      questions: 'evaluation_questions',
      answers: 'evaluation_questions',
    },

    toResponse: (record, { activities, evaluations, materials }) => ({
      ...record,
      qty_group_training_activities: activities.length,
      qty_group_training_evaluations: evaluations.length,
      qty_group_training_materials: materials.length,
      qty_topics: forums.getTopics(record.id).length,
    }),
    getImage: ({ group_training_images: images }) => images?.[0]?.image_url,
    getProgress: ({ user_progress, user_result, group_training_user_result_date: resultDate }) => ({
      progress: resultDate ? 100 : user_progress,
      result: resultDate ? (user_result as 'approved') : null,
      resultDate,
    }),

    createContent(record, userId) {
      const content = createCourseContent(record)
      for (const activity of content.activities!)
        if (activity.scorm_url) activity.scorm_url += `?user=${userId}&module=${activity.type_id}`
      return content
    },
    updateProgress(record, { activities, evaluations }) {
      const completedCount = activities.filter(isActivityCompleted).length
      const isEachActivityCompleted = completedCount === activities.length
      record.keep_watching = true
      record.user_progress = Math.round((100 * completedCount) / activities.length)
      for (const evaluation of evaluations)
        evaluation.allowed_to_answer = isEachActivityCompleted && !evaluation.answered
      if (isEachActivityCompleted && evaluations.every(isActivityCompleted) && !record.group_training_user_result_date)
        setResult(record, 'approved')
    },
    markAsFailed: (record) => setResult(record, 'reproved'),
    restart: (record) => {
      record.user_progress = 0
    },
  })

const setResult = (record: DemoCourse, user_result: 'approved' | 'reproved') =>
  Object.assign(record, {
    user_result,
    group_training_user_result_status: user_result === 'approved' ? resultStatuses.passed : resultStatuses.failed,
    group_training_user_result_date: new Date().toISOString(),
  } satisfies Partial<DemoCourse>)
