import type { ActivityRecord } from '@/api/activities'
import {
  type PresentialSessionRecord,
  readClassSessions,
  readEventActivities,
  readEventEvaluations,
  readEventMaterials,
} from '@/api/event_contents'
import type { EventIds, EventKind, EventRecords } from '@/api/events'
import type { SupportMaterialRecord } from '@/api/records'
import type { AnyEventRecord } from '@/content/events/event_kinds'

/** How many activities, evaluations and materials an event has. The sessions of a class count as activities. */
export interface ContentCounts {
  activities: number
  evaluations: number
  materials: number
}

/** The numbers that the server sends with the event, before its contents have loaded. Each number may be missing. */
type ExpectedCounts = Record<keyof ContentCounts, number | null | undefined>

const expectedCounts: { [K in EventKind]: (event: EventRecords[K]) => ExpectedCounts } = {
  presentials: (event) => ({
    activities: event.qty_presential_activities,
    evaluations: event.qty_presential_evaluations,
    materials: event.qty_presential_materials,
  }),
  // The broadcast of a webinar or live class is an activity, too.
  webinars: (event) => ({
    activities: 1 + (event.qty_webcast_tests ?? 0),
    evaluations: event.qty_webcast_evaluations,
    materials: event.qty_webcast_materials,
  }),
  live_classes: (event) => ({
    activities: 1 + (event.qty_live_class_tests ?? 0),
    evaluations: event.qty_live_class_evaluations,
    materials: event.qty_live_class_materials,
  }),
}

export const getExpectedCounts = (kind: EventKind, event: AnyEventRecord) =>
  (expectedCounts[kind] as (event: AnyEventRecord) => ExpectedCounts)(event)

export interface LoadedContents {
  /** Only for face-to-face classes. Each session contains its own activities. */
  sessions: PresentialSessionRecord[]
  /** Only for webinars and live classes. */
  activities: ActivityRecord[]
  evaluations: ActivityRecord[]
  materials: SupportMaterialRecord[]
}

/** Loads the contents of an event. Doesn't request lists that are empty, according to the event. */
export async function readEventContents(
  kind: EventKind,
  ids: EventIds,
  event: AnyEventRecord,
): Promise<LoadedContents> {
  const counts = getExpectedCounts(kind, event)
  const [sessions, activities, evaluations, materials] = await Promise.all([
    kind === 'presentials' && counts.activities !== 0 ? readClassSessions(ids) : [],
    kind === 'presentials' ? [] : readEventActivities(kind, ids),
    counts.evaluations === 0 ? [] : readEventEvaluations(kind, ids),
    counts.materials === 0 ? [] : readEventMaterials(kind, ids),
  ])
  return { sessions, activities, evaluations, materials }
}
