import type { Id } from '@/api/records'
import { getClassSessionId, getClassSessionStatus } from '../data/event_contents'
import { classSessionStatuses, liveEventStatuses } from '../data/status_codes'
import type { RealtimeDatabase } from '../routes/realtime'
import type { ContentRepository } from './content_repository'
import type { createContentRepositories } from './index'

/** The collections in the realtime database that contain the status of live events. */
const collections = { webinars: 'webcast', live_classes: 'live_class' } as const
type LiveKind = keyof typeof collections

type EventRepositories = Pick<ReturnType<typeof createContentRepositories>, LiveKind | 'presentials'>

/** Returns functions that start and end live sessions. Tests and the page /academy/ use them. */
export function createLiveSessionSimulator(
  repositories: EventRepositories,
  realtime: RealtimeDatabase,
  getUserIds: () => Id[],
) {
  const publishStatus = (kind: LiveKind, id: Id, status: number, isLive: boolean) =>
    realtime.set(`${collections[kind]}/${id}`, { s: status, st: isLive })

  const publishEventStatus = (kind: LiveKind, id: Id, status: number) =>
    publishStatus(kind, id, status, status === liveEventStatuses.live)

  /** Publishes the status of a session of a face-to-face class. Such sessions have other status codes while they are live. */
  function publishSessionStatus(classId: number, sessionIndex: number) {
    const session = repositories.presentials.find(classId).event_dates[sessionIndex]!
    const sessionId = getClassSessionId(classId, sessionIndex)
    const status = getClassSessionStatus(session)
    if (session.presential_event_date_type_slug === 'webcast')
      publishStatus('webinars', sessionId, status, status === classSessionStatuses.webinarIsLive)
    if (session.presential_event_date_type_slug === 'live_class')
      publishStatus('live_classes', sessionId, status, status === classSessionStatuses.liveClassIsLive)
  }

  // Save the initial status of all live sessions. Scheduled webinars aren't in the realtime database yet.
  for (const { id, status } of repositories.webinars.getRecords(1))
    if (status !== liveEventStatuses.scheduled) publishEventStatus('webinars', id, status)
  for (const { id, status } of repositories.live_classes.getRecords(1)) publishEventStatus('live_classes', id, status)
  for (const { id, event_dates } of repositories.presentials.getRecords(1))
    event_dates.forEach((_, index) => publishSessionStatus(id, index))

  return {
    /** Starts or ends a webinar or live class, for all users. `status` is one of `liveEventStatuses`. */
    setEventStatus(kindName: LiveKind, id: Id, status: 1 | 4) {
      const repository = repositories[kindName] as ContentRepository
      for (const userId of getUserIds()) {
        const event = repository.find(id, userId)
        Object.assign(event, { status })
        // Users can answer the evaluation when the event has ended.
        for (const evaluation of repository.getContent(event).evaluations)
          evaluation.allowed_to_answer = status === liveEventStatuses.ended && !evaluation.answered
      }
      publishEventStatus(kindName, id, status)
    },
    /** Starts or ends a live session of a face-to-face class, for all users. */
    setSessionLive(classId: number, sessionIndex: number, isLive: boolean) {
      for (const userId of getUserIds())
        repositories.presentials.find(classId, userId).event_dates[sessionIndex]!.isLive = isLive
      publishSessionStatus(classId, sessionIndex)
    },
  }
}
