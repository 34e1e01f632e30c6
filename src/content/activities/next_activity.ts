import type { ActivityRecord } from '@/api/activities'
import {
  type ActivityListState,
  areEvaluationsUnlocked,
  countDoneActivities,
  findCurrentActivity,
  isActivityLocked,
  isEvaluationForm,
  isUnfinished,
} from './activity_rules'

// Decides which activity the "next activity" button opens.

/** Returns the next activity in the list, or `undefined` if that activity is locked. */
export const getNextActivityInOrder = ({ list, position }: ActivityListState) =>
  list.find(({ hierarchy_order, has_requirement }) => hierarchy_order === position + 1 && !has_requirement)

/**
 * Returns the activity that the "next" button opens.
 * "finish" means that everything is done. `undefined` means that all other activities are locked.
 */
export function getNextActivity(state: ActivityListState): 'finish' | ActivityRecord | undefined {
  const { menu, isMenuLocked } = state
  if (isMenuLocked) return undefined
  if (menu.length > 0 && countDoneActivities(menu) === menu.length) return 'finish'

  const candidates = getNextCandidates(state)
  const nextByRequirement = hasActivitiesWithRequirement(menu) ? getNextByRequirement(state) : undefined
  if (nextByRequirement) candidates.unshift(nextByRequirement)
  return candidates.find((activity) => !isActivityLocked(activity, state))
}

const getOtherActivities = ({ list, position }: ActivityListState) =>
  list.filter(({ hierarchy_order }) => hierarchy_order !== position)

/** Whether some activities are locked until the user has done others. */
const hasActivitiesWithRequirement = (menu: ActivityRecord[]) =>
  menu.some((entry) => !isEvaluationForm(entry) && entry.has_requirement)

/**
 * Returns the activities that can be next, best first: unfinished activities after the displayed activity, unfinished
 * activities before it, and then the evaluations.
 */
function getNextCandidates(state: ActivityListState) {
  const otherActivities = getOtherActivities(state)
  const unfinished = otherActivities.filter(isUnfinished)
  const evaluations = otherActivities.filter(isEvaluationForm)
  return [
    ...unfinished.filter(({ hierarchy_order }) => hierarchy_order > state.position),
    ...unfinished.filter(({ hierarchy_order }) => hierarchy_order < state.position),
    ...evaluations.filter(({ answered }) => !answered),
    ...evaluations.filter(({ answered }) => answered),
  ]
}

/**
 * Returns the next activity of a course in which some activities are locked: an evaluation if everything else is done,
 * the activity that the displayed one has unlocked, or the following activity.
 */
function getNextByRequirement(state: ActivityListState) {
  const displayed = findCurrentActivity(state)
  const otherActivities = getOtherActivities(state)
  if (areEvaluationsUnlocked(state.menu)) {
    const evaluation = getNextCandidates(state).find(isEvaluationForm)
    if (evaluation) return evaluation
  }
  // `parent_id` and `parent_slug` tell which activity the user has to do first.
  const unlockedByDisplayed = otherActivities.find(
    ({ parent_id, parent_slug }) =>
      parent_id && parent_id === displayed?.type_id && parent_slug === displayed.type_activity,
  )
  return unlockedByDisplayed ?? otherActivities.find(({ hierarchy_order }) => hierarchy_order === state.position + 1)
}
