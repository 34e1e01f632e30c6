import { inject, type InjectionKey, onBeforeUnmount, provide } from 'vue'
import type { ActivityRecord } from '@/api/activities'
import { openClass, openLiveClass, openWebcast } from '@/api/live_sessions'
import type { Id } from '@/api/records'
import type { ContextName, ItemIds } from '@/content/activities/contexts'
import { untilTaken } from '@/content/sender'
import { useBus } from '@/core/event_bus'
import { refusal } from '@/core/http'
import { isMobile } from '@/core/platform'
import { realtime, serverTime } from '@/core/realtime'
import { logFailure } from '@/core/reporting/log_failure'
import { dispatch, getter } from '@/core/state'
import { usePlace } from './place'

// Tells the firm who is there: the server that a transmission was opened, and the live documents when the learner
// comes, loses the connection, and leaves.

interface Row {
  /** How the names of its live documents begin. */
  documents: 'webcast' | 'live_class'
  /** Gives the status of the answer. */
  open: (ids: ItemIds, activity: ActivityRecord) => Promise<number>
  /** By which answers it counts as watched. */
  isWatchedBy?: (status: number) => boolean
  /** What a transmission that was watched before needs, if it isn't opened again. */
  whenWatched?: (activity: ActivityRecord) => 'presence' | 'nothing' | 'opening'
  /** Where it is over, nobody can be there. */
  finished: readonly number[]
  /** Leaving is noted also when nothing was opened. */
  notesEveryLeaving?: true
}

const rows: { [name in ContextName]?: Row } = {
  webinar: {
    documents: 'webcast', open: (ids, { id }) => openWebcast({ ...ids, id }), isWatchedBy: () => true, whenWatched: () => 'presence', finished: [4],
  },
  live_class: {
    documents: 'live_class', open: (ids, { id }) => openLiveClass({ ...ids, id }), isWatchedBy: (status) => status === 200,
    whenWatched: ({ status }) => (isMobile || status === 1 ? 'opening' : 'nothing'), finished: [4],
  },
  presential_webinar: { documents: 'webcast', open: openClass, finished: [4, 8], notesEveryLeaving: true },
  presential_live_class: { documents: 'live_class', open: openClass, finished: [4], notesEveryLeaving: true },
}

function note(documents: Row['documents'], event: Id, st: 'on' | 'off') {
  const fields = { st, dt: serverTime, we: event }
  realtime.write(async ({ write, add }, user) => {
    await write(`${documents}_user_online/${user}`, fields)
    await add(`${documents}_user_status/${event}/${user}`, fields)
  }).catch(logFailure)
}

interface LiveSession {
  /** Tells the server that the learner has come. True when that counts. */
  open: (activity: ActivityRecord) => Promise<boolean>
  come: (activity: ActivityRecord) => Promise<void>
  leave: (activity: ActivityRecord) => void
}

const key: InjectionKey<LiveSession> = Symbol('live session')

/** For the page that shows transmissions. */
export function provideLiveSession() {
  const place = usePlace()
  const { store } = place.context
  const row = rows[place.name]
  if (!row) return
  const { documents, finished } = row

  /** What is followed now, and what was followed last. */
  let current: ActivityRecord | undefined
  let last: ActivityRecord | undefined
  let stopPresence = () => {}

  const isOver = ({ status = 0 }: ActivityRecord) => finished.includes(status)

  /** Gives the answer's status, or 0 where none came. */
  async function tell(activity: ActivityRecord) {
    try {
      const status = await row!.open(place.ids, activity)
      if (row!.isWatchedBy?.(status)) dispatch(`${store}/SET_ACTIVITY_DATA`, [activity, { user_watch: true }])
      return status
    } catch (error) {
      logFailure(error)
      return refusal(error)?.status ?? 0
    }
  }

  const session: LiveSession = {
    open: async (activity) => (await tell(activity)) === 200,
    async come(activity) {
      current = last = activity
      const needed = (activity.user_watch && row.whenWatched?.(activity)) || 'opening'
      // Whom the busy server has missed would count as absent.
      const status = needed === 'opening' ? await untilTaken(() => tell(activity), () => current === activity) : 0
      const isThere = needed === 'opening' ? status === 200 : needed === 'presence'
      // The answer may come after the learner has gone on.
      if (!isThere || current !== activity || isOver(activity)) return
      stopPresence = realtime.watchConnection((isConnected) => note(documents, activity.id, isConnected ? 'on' : 'off'))
    },
    leave(activity) {
      stopPresence()
      stopPresence = () => {}
      current = undefined
      if (!isOver(activity)) note(documents, activity.id, 'off')
    },
  }
  provide(key, session)

  const leavePage = () => {
    const [first] = getter(`${store}/activities`) as ActivityRecord[]
    const left = last ?? (row.notesEveryLeaving && first?.hierarchy_order === 1 ? first : undefined)
    if (left) session.leave(left)
    // The player goes after its page, and would note it once more.
    session.leave = () => {}
  }
  // By the time that the page is taken away, nobody is signed in to the live documents.
  useBus('sessionEnds', leavePage)
  onBeforeUnmount(leavePage)
}

export const useLiveSession = () => inject(key)!

/** The learner is there as long as the calling player lives. */
export function usePresence(activity: ActivityRecord) {
  const session = useLiveSession()
  void session.come(activity)
  onBeforeUnmount(() => session.leave(activity))
}
