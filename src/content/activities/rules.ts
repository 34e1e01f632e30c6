import dayjs from 'dayjs'
import type { ActivityRecord } from '@/api/activities'

// Which activities may be opened, and what comes next. Everything is a function of the two lists that the
// store holds: the page list, which carries what was finished here since the last load, and the menu list,
// which shows what the server said at the last load.

export interface ActivityState {
  list: ActivityRecord[]
  menu: ActivityRecord[]
  /** Position of the activity that is shown. */
  position: number
  /** A timed test holds the menu. */
  isMenuLocked: boolean
  now: Date
}

export const isReaction = ({ type_activity }: ActivityRecord) => type_activity === 'reaction_evaluation'

export const isDone = ({ user_watch, is_approved, user_play, answered }: ActivityRecord) =>
  Boolean(user_watch || is_approved || user_play || answered)

const doneFlags = { module: 'user_watch', test: 'is_approved', game: 'user_play' } as const

type Kind = keyof typeof doneFlags
const hasFlag = (kind: string | undefined): kind is Kind => kind !== undefined && kind in doneFlags

/** As the server sends it, or with what the client adds. */
type Entry = Omit<ActivityRecord, 'uid' | 'has_requirement'>

/** Ids are unique only inside a kind, so a parent is sought by both. */
const findParent = <T extends Entry>({ parent_id, parent_slug }: Entry, list: T[]) =>
  list.find((entry) => Boolean(parent_id) && String(entry.type_id) === String(parent_id) && entry.type_activity === parent_slug)

/** Whether the activity waits for another one of the same reply. */
export function hasRequirement(entry: Entry, list: Entry[]) {
  const parent = findParent(entry, list)
  return parent !== undefined && hasFlag(entry.parent_slug) && !parent[doneFlags[entry.parent_slug]]
}

/** A bare day begins at the learner's own midnight, where the browser would take Greenwich's. */
export const notYetAvailable = ({ avaliable_in }: ActivityRecord, now: Date) => dayjs(avaliable_in ?? null).isAfter(now)

/** Evaluations come last: they open when everything else is done. */
const areReactionsOpen = (menu: ActivityRecord[]) => menu.every((entry) => isReaction(entry) || isDone(entry))

/** Whether the learner may not open the activity from within the course's frame. */
export function disableActivity(entry: ActivityRecord, { list, menu, isMenuLocked, now }: ActivityState) {
  if (isMenuLocked) return true
  if (isReaction(entry)) return !areReactionsOpen(menu)
  if (entry.has_requirement) {
    const parent = findParent(entry, list)
    if (!parent || !isDone(parent)) return true
  }
  return notYetAvailable(entry, now)
}

/** While an activity waits for another one, the learner is led along these dependencies. */
const isCourseWithRequirements = (menu: ActivityRecord[]) =>
  menu.length === 0 || menu.some((entry) => !isReaction(entry) && entry.has_requirement)

const isUnfinished = (entry: ActivityRecord) => hasFlag(entry.type_activity) && !entry[doneFlags[entry.type_activity]]

/** Unfinished activities after the shown one, then those before it, then the evaluations, unanswered ones first. */
function unfinishedInOrder({ list, position }: ActivityState) {
  const unfinished = list.filter((entry) => isUnfinished(entry) && entry.hierarchy_order !== position)
  const reactions = list.filter((entry) => isReaction(entry) && entry.hierarchy_order !== position)
  return [
    ...unfinished.filter(({ hierarchy_order }) => hierarchy_order > position),
    ...unfinished.filter(({ hierarchy_order }) => hierarchy_order < position),
    ...reactions.filter(({ answered }) => !answered),
    ...reactions.filter(({ answered }) => answered),
  ]
}

function nextByRequirement(state: ActivityState) {
  const { list, menu, position } = state
  const current = list.find(({ hierarchy_order }) => hierarchy_order === position)
  if (areReactionsOpen(menu)) {
    const reaction = unfinishedInOrder(state).find(isReaction)
    if (reaction) return reaction
  }
  return list.find(({ parent_id, parent_slug }) => parent_id && parent_id === current?.type_id && parent_slug === current.type_activity)
    ?? list.find(({ hierarchy_order }) => hierarchy_order === position + 1)
}

export const countDone = (menu: ActivityRecord[]) => menu.filter(isDone).length

/** The entry behind the shown one, unless it still waits. */
export const nextInOrder = ({ list, position }: ActivityState) =>
  list.find(({ hierarchy_order, has_requirement }) => hierarchy_order === position + 1 && !has_requirement)

/** Where the next-activity button leads: back to the course when all is done, to another open activity, or nowhere. */
export function nextStep(state: ActivityState): 'finish' | ActivityRecord | undefined {
  const { menu, position, isMenuLocked } = state
  if (isMenuLocked) return undefined
  if (menu.length > 0 && countDone(menu) === menu.length) return 'finish'
  const mayOpen = (entry: ActivityRecord | undefined) => entry && entry.hierarchy_order !== position && !disableActivity(entry, state)
  const [first, ...others] = unfinishedInOrder(state)
  const target = isCourseWithRequirements(menu) ? nextByRequirement(state) : first
  return mayOpen(target) ? target : [first, ...others].find(mayOpen)
}
