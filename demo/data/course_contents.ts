import { audioFiles, hlsStreamUrl, videos } from '../assets'
import type { ActivitiesAndMaterials } from '../kinds/content_repository'
import { completionFields, createActivities, createEvaluationForm, type NewActivity } from './activities'
import { createTestOrQuiz } from './assessments'
import { gamesOfEveryType } from './games'
import { lessonsOfEveryType } from './lessons'
import { createSupportMaterials } from './support_materials'

// The content of courses: activities, evaluations and materials.

const createVideo = (type_title: string, overrides: Partial<NewActivity> = {}): NewActivity => ({
  type_slug: 'video',
  type_title,
  resource: videos.customer_service,
  current_time: 0,
  ...overrides,
})

const createAudio = (type_title: string, overrides: Partial<NewActivity> = {}): NewActivity => ({
  type_slug: 'audio',
  type_title,
  resource: audioFiles.lesson,
  current_time: 0,
  ...overrides,
})

/** The activities of courses that aren't in `activitiesByCourseId`. */
const defaultActivities = [
  createVideo('Introduction'),
  createAudio('In our own words'),
  createVideo('In practice', { resource: videos.food_hygiene }),
]

const activitiesByCourseId: Record<number, NewActivity[] | undefined> = {
  // Lessons that users have to complete in order.
  2: [
    createVideo('Look before you lift', { playlist: hlsStreamUrl, fallback: videos.customer_service }),
    createVideo('Wet floors', { waitsFor: 1, resource: videos.food_hygiene }),
    createAudio('The supervisor remembers', { waitsFor: 2 }),
  ],
  // Lessons that users can open in any order. One lesson isn't available yet, and one is blocked.
  4: [
    createVideo('A greeting in three parts'),
    createVideo('Eyes, smile, name', { resource: videos.food_hygiene }),
    createVideo('The telephone', { avaliable_in: '2031-03-01T12:00:00Z' }),
    createVideo('The old price list', { is_blocked: true }),
  ],
  // A test and quizzes. Users who fail the test can continue.
  5: [
    createTestOrQuiz('conventional_test', 'What did the customer say?', { minimum_score: 2, maximum_attempts: 3 }),
    createTestOrQuiz('evaluated_quiz', 'Open or closed?', { minimum_score: 2 }),
    createTestOrQuiz('unevaluated_quiz', 'Which listener are you?', {}),
  ],
  6: gamesOfEveryType,
  15: lessonsOfEveryType,
  // Users who fail the test have to restart the course.
  16: [
    createVideo('The way of a packet'),
    createTestOrQuiz('restart_test', 'Follow the packet', { minimum_score: 2, maximum_attempts: 1 }),
  ],
  // Users who fail the test are blocked in the course.
  27: [
    createTestOrQuiz('block_test', 'Strong or weak?', { minimum_score: 2, maximum_attempts: 1 }),
    createVideo('A manager for your keys'),
  ],
  // Tests with a time limit.
  38: [
    createVideo('Twenty minutes'),
    createTestOrQuiz('block_general_test', 'Against the clock', {
      minimum_score: 3,
      maximum_attempts: 1,
      time_to_answer: '00:10:00',
    }),
  ],
  49: [
    createVideo('The next sale'),
    createTestOrQuiz('restart_general_test', 'Quick returns', {
      minimum_score: 2,
      maximum_attempts: 1,
      time_to_answer: '01:30:00',
    }),
  ],
}

/** The titles of the evaluations. Other courses have no evaluation. */
const evaluationTitlesByCourseId: Record<number, string | undefined> = {
  1: 'How were your first days?',
  5: 'How was this course?',
  15: 'Ready for the field?',
}

const courseIdWithMaterials = 1

/** Returns the content of a course. If `user_progress` is 50, the first half of the activities is completed. */
export function createCourseContent({
  id,
  user_progress,
}: {
  id: number
  user_progress: number
}): Partial<ActivitiesAndMaterials> {
  const activities = createActivities(id, activitiesByCourseId[id] ?? defaultActivities)
  const completedCount = Math.floor((activities.length * user_progress) / 100)
  for (const activity of activities.slice(0, completedCount)) activity[completionFields[activity.type_activity]] = true

  const evaluationTitle = evaluationTitlesByCourseId[id]
  const evaluation = evaluationTitle && {
    ...createEvaluationForm(id, evaluationTitle),
    allowed_to_answer: completedCount === activities.length,
  }
  return {
    activities,
    evaluations: evaluation ? [evaluation] : [],
    materials: id === courseIdWithMaterials ? createSupportMaterials(id) : [],
  }
}
