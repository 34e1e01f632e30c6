import type { ActivityRecord } from '@/api/activities'
import type { SupportMaterialRecord } from '@/api/courses'
import { audio, stream, videos } from '../assets'
import { gameActivities } from './games'

/** An activity or evaluation as the server keeps it for one learner. */
export type AcademyActivity = Omit<ActivityRecord, 'uid' | 'has_requirement'>

export interface CourseContent {
  activities: AcademyActivity[]
  evaluations: AcademyActivity[]
  materials: SupportMaterialRecord[]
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

/** An evaluation of the course, which opens when everything else is done. */
export const reaction = (course: number, title: string): AcademyActivity => ({
  id: course * 10 + 1, item_id: course * 10 + 1, type_id: course * 10 + 1, hierarchy_order: 0, title, type_title: title,
  type_slug: 'reaction_evaluation', type_activity: 'reaction_evaluation', allowed_to_answer: false, answered: false, evaluation_questions: [],
})

/** Courses made for a purpose. All others hold three short lessons. */
const contents: Record<number, () => Partial<CourseContent>> = {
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
}

const usual = (course: number): Partial<CourseContent> => ({
  activities: placeActivities(course, [
    video('Introduction'),
    { type_slug: 'audio', type_title: 'In our own words', resource: audio.lesson, current_time: 0 },
    video('In practice', { resource: videos.food_hygiene }),
  ]),
})

const isDoneBy = { module: 'user_watch', test: 'is_approved', game: 'user_play', reaction_evaluation: 'answered' } as const

export const isDone = (entry: AcademyActivity) => Boolean(entry[isDoneBy[entry.type_activity]])

/** A course's content for one learner, as far done as the learner's record says. */
export function makeContent(course: { id: number; user_progress: number }): CourseContent {
  const content = { activities: [], evaluations: [], materials: [], ...(contents[course.id]?.() ?? usual(course.id)) }
  const done = Math.floor((content.activities.length * course.user_progress) / 100)
  for (const entry of content.activities.slice(0, done)) entry[isDoneBy[entry.type_activity]] = true
  return content
}
