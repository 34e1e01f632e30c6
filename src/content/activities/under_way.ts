import type { ActivityRecord } from '@/api/activities'
import { type CourseIds, readActivities } from '@/api/courses'
import { getter } from '@/core/state'

type Module = Pick<ActivityRecord, 'type_id'>

interface Step {
  of: string
  change: Partial<ActivityRecord>
}

/** What learners have done and the server hasn't taken yet. */
const underWay = new Set<Step>()

const nameOf = ({ type_id }: Module) => `${getter('common/id')}/${type_id}`

/** Remembers what is being reported. The function that comes back ends that. */
export function holdStep(activity: Module, change: Partial<ActivityRecord>) {
  const step = { of: nameOf(activity), change }
  underWay.add(step)
  return () => void underWay.delete(step)
}

/** The course's activities as the learner left them: the list may have been read before the last report arrived. */
export async function readOwnActivities(ids: CourseIds) {
  const before = [...underWay]
  const list = await readActivities(ids)
  const steps = [...new Set([...before, ...underWay])]
  const changesOf = (entry: Module) => steps.filter(({ of }) => of === nameOf(entry)).map(({ change }) => change)
  return list.map((entry): ActivityRecord => (entry.type_activity === 'module' ? Object.assign({}, entry, ...changesOf(entry)) : entry))
}
