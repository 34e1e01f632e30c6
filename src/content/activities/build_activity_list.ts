import type { ActivityRecord } from '@/api/activities'
import { newKey } from '@/core/helpers/new_key'
import { hasRequirement } from './rules'

type Reply = Omit<ActivityRecord, 'uid' | 'has_requirement'>

/**
 * The course's activities, then its evaluations numbered on. A component is mounted afresh for each new `uid`;
 * a game keeps the one that it has in `shown`, so that its result stays on the screen while the list reloads.
 */
export function buildActivityList(activities: Reply[], reactions: Reply[], shown: ActivityRecord[] = []): ActivityRecord[] {
  const keptKey = ({ type_activity, type_id }: Reply) =>
    type_activity === 'game' ? shown.find((entry) => entry.type_activity === 'game' && String(entry.type_id) === String(type_id))?.uid : undefined
  return [
    ...activities.map((activity) => ({
      ...activity,
      has_requirement: hasRequirement(activity as ActivityRecord, activities as ActivityRecord[]),
      uid: keptKey(activity) || newKey(),
    })),
    ...reactions.map((reaction, index) => ({
      ...reaction,
      hierarchy_order: activities.length + index + 1,
      has_requirement: !reaction.allowed_to_answer,
      type_activity: 'reaction_evaluation' as const,
      type_slug: 'reaction_evaluation',
      type_title: reaction.title ?? '',
      uid: newKey(),
    })),
  ] as ActivityRecord[]
}
