import type { ActivityRecord } from '@/api/activities'
import { audio, stream, videos } from '../assets'
import type { Content } from '../kinds/kind'
import { type Opinion, opinions, test } from './assessments'
import { gameActivities } from './games'
import { everyLesson, makeMaterials } from './lessons'

/** An activity or evaluation as the server keeps it for one learner. */
export type AcademyActivity = Omit<ActivityRecord, 'uid' | 'has_requirement'>

/** The questions are sent under names that depend on the kind of content. */
export interface AcademyEvaluation extends AcademyActivity {
  questions: Opinion[]
}

/** What an activity is before it has its place in a course. `waitsFor` is the position of the one that must be done before. */
export type Draft = Partial<AcademyActivity> & Pick<AcademyActivity, 'type_slug' | 'type_title'> & { waitsFor?: number }

const tests = ['conventional_test', 'block_test', 'restart_test', 'block_general_test', 'restart_general_test', 'evaluated_quiz', 'unevaluated_quiz']
const modules = ['video', 'audio', 'youtube', 'vimeo', 'pdf', 'ppt', 'html', 'flash', 'scorm', 'scorm_cloud', 'linkedin_slidshare']
const kindOf = (slug: string) => (tests.includes(slug) ? 'test' : modules.includes(slug) ? 'module' : 'game')

/** Puts activities into a course, in their order; their ids are unique only inside a kind, as on the platform. */
export const placeActivities = (course: number, drafts: Draft[]): AcademyActivity[] => {
  const idAt = (position: number) => course * 100 + position
  return drafts.map(({ waitsFor, ...draft }, index) => {
    const parent = waitsFor ? drafts[waitsFor - 1] : undefined
    return {
      id: idAt(index + 1), item_id: 10_000 + idAt(index + 1), type_id: idAt(index + 1), hierarchy_order: index + 1,
      type_activity: kindOf(draft.type_slug), score: 10, is_blocked: false, avaliable_in: null, updated_date: '2026-01-05T12:00:00Z',
      user_watch: false, is_approved: false, user_play: false,
      parent_id: parent ? idAt(waitsFor!) : null, parent_slug: parent && kindOf(parent.type_slug), parent_title: parent?.type_title,
      ...draft,
    }
  })
}

const video = (type_title: string, more: Partial<Draft> = {}): Draft =>
  ({ type_slug: 'video', type_title, resource: videos.customer_service, current_time: 0, ...more })

/** An evaluation of a course or event, which opens when everything else is done. */
export const reaction = (item: number, title: string): AcademyEvaluation => ({
  id: item * 10 + 1, item_id: item * 10 + 1, type_id: item * 10 + 1, hierarchy_order: 0, title, type_title: title, qty_questions: 3,
  type_slug: 'reaction_evaluation', type_activity: 'reaction_evaluation', allowed_to_answer: false, answered: false, questions: opinions(),
})

/** Courses made for a purpose. All others hold three short lessons. */
const contents: Record<number, () => Partial<Content>> = {
  // Finished long ago, with everything that a course can offer beside its lessons.
  1: () => ({ ...usual(1), evaluations: [reaction(1, 'How were your first days?')], materials: makeMaterials(1) }),
  15: () => ({ activities: placeActivities(15, everyLesson), evaluations: [reaction(15, 'Ready for the field?')] }),
  // Lessons that wait for one another, the first as a stream with a second address, then a plain file.
  2: () => ({
    activities: placeActivities(2, [
      video('Look before you lift', { playlist: stream, fallback: videos.customer_service }),
      video('Wet floors', { waitsFor: 1, resource: videos.food_hygiene }),
      { type_slug: 'audio', type_title: 'The supervisor remembers', waitsFor: 2, resource: audio.lesson, current_time: 0 },
    ]),
  }),
  // Nothing waits, but one opens later and one is blocked.
  4: () => ({
    activities: placeActivities(4, [
      video('A greeting in three parts'),
      video('Eyes, smile, name', { resource: videos.food_hygiene }),
      video('The telephone', { avaliable_in: '2031-03-01T12:00:00Z' }),
      video('The old price list', { is_blocked: true }),
    ]),
  }),
  6: () => ({ activities: gameActivities(600) }),
  // Tests and quizzes, and what happens to somebody who fails: nothing, back to the beginning, or out.
  5: () => ({
    activities: placeActivities(5, [
      test('conventional_test', 'What did the customer say?', { minimum_score: 2, maximum_attempts: 3 }),
      test('evaluated_quiz', 'Open or closed?', { minimum_score: 2 }),
      test('unevaluated_quiz', 'Which listener are you?', {}),
    ]),
    evaluations: [reaction(5, 'How was this course?')],
  }),
  16: () => ({
    activities: placeActivities(16, [video('The way of a packet'), test('restart_test', 'Follow the packet', { minimum_score: 2, maximum_attempts: 1 })]),
  }),
  27: () => ({
    activities: placeActivities(27, [test('block_test', 'Strong or weak?', { minimum_score: 2, maximum_attempts: 1 }), video('A manager for your keys')]),
  }),
  // Under the clock.
  38: () => ({
    activities: placeActivities(38, [
      video('Twenty minutes'),
      test('block_general_test', 'Against the clock', { minimum_score: 3, maximum_attempts: 1, time_to_answer: '00:10:00' }),
    ]),
  }),
  49: () => ({
    activities: placeActivities(49, [
      video('The next sale'),
      test('restart_general_test', 'Quick returns', { minimum_score: 2, maximum_attempts: 1, time_to_answer: '01:30:00' }),
    ]),
  }),
}

const usual = (course: number): Partial<Content> => ({
  activities: placeActivities(course, [
    video('Introduction'),
    { type_slug: 'audio', type_title: 'In our own words', resource: audio.lesson, current_time: 0 },
    video('In practice', { resource: videos.food_hygiene }),
  ]),
})

const isDoneBy = { module: 'user_watch', test: 'is_approved', game: 'user_play', reaction_evaluation: 'answered' } as const

export const isDone = (entry: AcademyActivity) => Boolean(entry[isDoneBy[entry.type_activity]])

/** A course's content for one learner, as far done as the learner's record says. */
export function makeContent(course: { id: number; user_progress: number }): Partial<Content> {
  const content = contents[course.id]?.() ?? usual(course.id)
  const { activities = [], evaluations = [] } = content
  const done = Math.floor((activities.length * course.user_progress) / 100)
  for (const entry of activities.slice(0, done)) entry[isDoneBy[entry.type_activity]] = true
  for (const evaluation of evaluations) evaluation.allowed_to_answer = done === activities.length
  return content
}
