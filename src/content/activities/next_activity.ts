import type { ActivityRecord } from '@/api/activities'
import {
  type ActivityListState,
  findCurrentActivity,
  isActivityDone,
  isActivityLocked,
  isEvaluationForm,
  isUnfinished,
} from './activity_rules'

// Decides which activity the "next activity" button opens.

/**
 * Returns the activity that the button opens in a course.
 * "finish" means that everything is done. `undefined` means that all other activities are locked.
 */
export function getNextActivity(state: ActivityListState): 'finish' | ActivityRecord | undefined {
  const { list, menu, position, isMenuLocked } = state
  if (isMenuLocked) return undefined
  if (menu.length > 0 && menu.every(isActivityDone)) return 'finish'

  const otherActivities = list.filter(({ hierarchy_order }) => hierarchy_order !== position)
  const unfinished = otherActivities.filter(isUnfinished)
  const evaluations = otherActivities.filter(isEvaluationForm)
  // The button opens the first of these activities that isn't locked.
  const candidates = [
    hasActivitiesWithRequirement(menu) ? findFollowUp(state, otherActivities) : undefined,
    ...unfinished.filter(({ hierarchy_order }) => hierarchy_order > position),
    ...unfinished.filter(({ hierarchy_order }) => hierarchy_order < position),
    ...evaluations.filter(({ answered }) => !answered),
    ...evaluations.filter(({ answered }) => answered),
  ]
  return candidates.find((activity) => activity && !isActivityLocked(activity, state))
}

/** Whether some activities are locked until the user has done others. */
const hasActivitiesWithRequirement = (menu: ActivityRecord[]) =>
  menu.some((entry) => !isEvaluationForm(entry) && entry.has_requirement)

/**
 * Returns the activity that the displayed one unlocks. If there is none, returns the following activity, even if the user
 * has already done it.
 */
function findFollowUp(state: ActivityListState, otherActivities: ActivityRecord[]) {
  const displayed = findCurrentActivity(state)
  // `parent_id` and `parent_slug` tell which activity the user has to do first.
  const unlockedByDisplayed = otherActivities.find(
    ({ parent_id, parent_slug }) =>
      parent_id && parent_id === displayed?.type_id && parent_slug === displayed.type_activity,
  )
  return unlockedByDisplayed ?? otherActivities.find(({ hierarchy_order }) => hierarchy_order === state.position + 1)
}

/** Returns the following activity in a list of evaluations, or `undefined` if that activity is locked. */
export const getNextActivityInOrder = ({ list, position }: ActivityListState) =>
  list.find(({ hierarchy_order, has_requirement }) => hierarchy_order === position + 1 && !has_requirement)
