import type { DemoActivity } from '../data/activities'
import { createHttpError, getRequestBody } from '../http'
import type { ContentRepository, ContentRecord } from '../kinds/content_repository'
import { createContentOperationRoutes } from '../kinds/operation_routes'
import type { DemoState } from '../state'

/** Status codes that the client sends at the end of a game. */
const gameStatus = { won: 1, skipped: 3 }

function findActivity(
  repository: ContentRepository,
  record: ContentRecord,
  type: string,
  idField: 'type_id' | 'item_id',
  id: string | undefined,
) {
  const activity = repository
    .getContent(record)
    .activities.find((activity) => activity.type_activity === type && String(activity[idField]) === id)
  if (!activity) throw createHttpError(404, { detail: `The ${type} doesn’t exist.` })
  return activity
}

/** Saves the progress in lessons and the results of games. */
export const createActivityRoutes = (state: DemoState) =>
  createContentOperationRoutes(state, {
    'POST progress': ({ context, repository, record }) => {
      const { id_group_training_module, ...progress } = getRequestBody(context)
      const lesson = findActivity(repository, record, 'module', 'type_id', id_group_training_module)
      repository.updateActivity(record, lesson, getLessonChange(lesson, progress))
      return { total_slides: Number(progress.total_slides ?? 0) }
    },
    'POST game': ({ context, repository, record }) => {
      const game = findActivity(repository, record, 'game', 'item_id', context.req.param('item_id'))
      const { status } = getRequestBody<{ status: number }>(context)
      const canEndGame = status === gameStatus.won || (status === gameStatus.skipped && game.allow_to_skip)
      if (!canEndGame) throw createHttpError(400, { detail: 'The game isn’t won, and can’t be skipped.' })
      repository.updateActivity(record, game, { user_play: true })
    },
  })

/** The user's progress in a lesson: the time for videos and audio files, or the slide number for presentations. */
type ProgressRequest = Partial<Record<'current_time' | 'total_time' | 'current_slide' | 'total_slides', string>>

function isLessonCompleted(
  { type_slug }: DemoActivity,
  { current_time, total_time, current_slide, total_slides }: ProgressRequest,
) {
  if (current_time !== undefined) return Number(total_time) > 0 && Number(current_time) >= Number(total_time) - 1
  if (current_slide !== undefined) return current_slide === total_slides
  // Lessons without a time or slides are completed when the user opens them. SCORM packages report
  // their completion themselves.
  return type_slug !== 'scorm'
}

/**
 * Returns the changed fields of a lesson after the client has reported progress. A completed lesson
 * stays completed.
 */
function getLessonChange(lesson: DemoActivity, progress: ProgressRequest): Partial<DemoActivity> {
  const { current_time, current_slide } = progress
  return {
    ...(current_time !== undefined && { current_time: Number(current_time) }),
    ...(current_slide !== undefined && { current_slide: Number(current_slide) }),
    user_watch: Boolean(lesson.user_watch) || isLessonCompleted(lesson, progress),
  }
}
