import type { ActivityRecord } from '@/api/activities'
import type { ContextName } from '@/content/activities/contexts'
import { type ActivityState, disableActivity, isDone, isReaction, notYetAvailable } from '@/content/activities/rules'

// How the menu of each context shows its entries, and which of them it lets open. The first entry of an event is its
// transmission or meeting: while that goes on, nothing else does.

export interface MenuState extends ActivityState {
  /** What the live document says of the transmission; 0 before it has said anything. */
  liveStatus: number
  inTrail: boolean
  isMobile: boolean
}

type Rule = (entry: ActivityRecord, state: MenuState) => boolean

interface Row {
  isClosed: Rule
  /** Its badge is green. */
  isDone: Rule
  /** Its badge has the check icon, where other fields decide that. */
  isChecked?: Rule
  /** The transmission isn't on the air: the check icon comes before any other. */
  isOff?: Rule
  /** It has the calendar's icon. */
  isDated: Rule
}

const isFirst = ({ hierarchy_order }: ActivityRecord) => hierarchy_order === 1

const offUnless = (...onAir: number[]): Rule => (entry, { liveStatus }) => isFirst(entry) && !onAir.includes(liveStatus)

const hasDate: Rule = ({ avaliable_in }) => Boolean(avaliable_in)
const isPassed: Rule = ({ is_approved, answered }) => Boolean(is_approved || answered)

const isClosedReaction = (entry: ActivityRecord) => isReaction(entry) && !entry.answered && !entry.allowed_to_answer

/** What comes after the transmission waits for its end; in a trail also for its beginning. */
const isHeldBack = ({ liveStatus, inTrail }: MenuState) => liveStatus === 1 || (liveStatus === 2 && inTrail)

const isMeetingClosed = ({ transmission_date, live_class_user_subscribed }: ActivityRecord, { now, liveStatus }: MenuState) =>
  Date.parse(transmission_date ?? '') - now.getTime() > 15 * 60_000 || live_class_user_subscribed === false || liveStatus === 4

/** On a date of a face-to-face class the server's two flags decide, unless its transmission is on. */
const closedDuring = (running?: number): Rule => (entry, { liveStatus }) => {
  if (isFirst(entry)) return false
  return liveStatus === running || (isReaction(entry) ? isClosedReaction(entry) : !entry.allowed_to_test || !entry.allowed_to_answer)
}

/** How the entries look beside a transmission: when it isn't on the air, it counts as done. */
function beside(onAir: number[], isDone: Rule) {
  const isOff = offUnless(...onAir)
  return { isDone: (entry, state) => isOff(entry, state) || isDone(entry, state), isOff, isDated: hasDate } satisfies Partial<Row>
}

export const menuRules: Record<ContextName, Row> = {
  course: {
    isClosed: disableActivity,
    isDone,
    isChecked: ({ user_watch, is_approved, user_play }) => Boolean(user_watch || is_approved || user_play),
    isDated: (entry, { now }) => notYetAvailable(entry, now),
  },
  webinar: {
    ...beside([1], isDone),
    isClosed: (entry, state) =>
      !isFirst(entry) && (isHeldBack(state) || (state.liveStatus !== 4 && (Boolean(entry.is_blocked) || isClosedReaction(entry)))),
  },
  live_class: {
    isClosed: (entry, state) =>
      (isFirst(entry) ? isMeetingClosed(entry, state) : isHeldBack(state) || Boolean(entry.is_blocked) || isClosedReaction(entry)),
    isDone,
    isOff: (entry, state) => offUnless(1)(entry, state) && (state.isMobile || Boolean(entry.user_watch)),
    isDated: hasDate,
  },
  presential: { isClosed: closedDuring(), isDone: isPassed, isDated: hasDate },
  presential_webinar: { ...beside([1, 6], isPassed), isClosed: closedDuring(6) },
  presential_live_class: { ...beside([5], isPassed), isClosed: closedDuring(5) },
  presential_reactions: { isClosed: isClosedReaction, isDone: isPassed, isDated: hasDate },
}
