import type { ActivityRecord } from '@/api/activities'
import { newKey } from '@/core/helpers/new_key'
import { hasRequirement } from './rules'

type Reply = Omit<ActivityRecord, 'uid' | 'has_requirement'>

/** The course's activities, then its evaluations numbered on. A component is mounted afresh for each new `uid`. */
export const buildActivityList = (activities: Reply[], reactions: Reply[]): ActivityRecord[] => [
  ...activities.map((activity) => ({ ...activity, has_requirement: hasRequirement(activity, activities), uid: newKey() })),
  ...reactions.map((reaction, index) => ({
    ...reaction,
    hierarchy_order: activities.length + index + 1,
    has_requirement: !reaction.allowed_to_answer,
    type_activity: 'reaction_evaluation' as const,
    type_slug: 'reaction_evaluation',
    type_title: reaction.title ?? '',
    uid: newKey(),
  })),
]

/**
 * Gives the entries of a reloaded list the keys that they have on the screen, so that what the learner is in
 * the middle of goes on. When an assessment asks for a fresh start, only games keep theirs, with their result.
 */
export const keepKeys = (list: ActivityRecord[], shown: ActivityRecord[], startsAfresh: boolean) => list.map((entry) => {
  // Evaluations may come without a `type_id`.
  const before = shown.find(({ type_activity, type_id, id }) => type_activity === entry.type_activity && String(type_id) === String(entry.type_id) && id === entry.id)
  const keeps = before?.uid && (!startsAfresh || entry.type_activity === 'game')
  return keeps ? { ...entry, uid: before.uid } : entry
})
