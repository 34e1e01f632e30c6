import { onBeforeUnmount, watch } from 'vue'
import { useRoute } from 'vue-router'
import type { ActivityRecord } from '@/api/activities'
import { keepKeys } from '@/content/activities/build_activity_list'
import { useBus } from '@/core/event_bus'
import { refusal } from '@/core/http'
import { notify } from '@/core/notify'
import { withOverlay } from '@/core/overlay'
import { logFailure } from '@/core/reporting/log_failure'
import { dispatch, getter } from '@/core/state'
import { useSessionFrame } from '@/session/use_session_frame'
import type { ActivityContext } from './contexts'

/** Keeps the store's two lists up to date while the learner works through them. */
export function useActivityLists({ store, routes, pages, load }: ActivityContext) {
  const route = useRoute()
  let asked = 0
  let taken = 0
  /** The first load from this one on replaces the page list too. The others leave it: it holds what was done here since. */
  let replacesFrom = 1
  /** An assessment has asked for a fresh start. */
  let mountsAfresh = false

  const itemKey = () => JSON.stringify({ ...route.params, hierarchy_order: undefined })
  const follow = () => dispatch(`${store}/SET_ACTIVITY`, [String(route.params.hierarchy_order), String(route.params.id)])

  async function getActivities() {
    const item = itemKey()
    const call = ++asked
    // Otherwise the learner has moved on to another item, or a newer answer is there already.
    const isWanted = () => item === itemKey() && call >= taken
    try {
      await withOverlay(async () => {
        const answer = await load({ ...route.params })
        if (!isWanted()) return
        taken = call
        const list = keepKeys(answer, getter(`${store}/activities`) as ActivityRecord[], mountsAfresh)
        if (call >= replacesFrom) {
          dispatch(`${store}/SET_ACTIVITIES`, [list])
          replacesFrom = Infinity
          mountsAfresh = false
        }
        dispatch(`${store}/SET_ACTIVITIES_MENU_LOADING`, [list, false])
      })
    } catch (error) {
      logFailure(error)
      if (isWanted() && refusal(error)?.status === 404) notify('negative', 'not_allowed_or_page_not_found')
    }
  }

  function replaceAll() {
    replacesFrom = asked + 1
    void getActivities()
  }

  /** Another item's activities must be neither shown nor reported while this one's are on their way. */
  function startAfresh() {
    dispatch(`${store}/SET_ACTIVITIES`, [[]])
    dispatch(`${store}/SET_ACTIVITIES_MENU_LOADING`, [[], true])
    replaceAll()
  }

  const hasListFromPage = getter(`${store}/activities_menu`).length > 0
    && Object.values(pages).some((page) => page === getter('utils/route_from'))
    && getter(`${store}/id`) === String(route.params.id)
  dispatch(`${store}/SET_BLOCK_ACTIVITIES_MENU`, [false])
  dispatch('utils/SET_ROUTE_FROM', undefined)
  follow()
  useSessionFrame({ forceOnGetAll: false, loadsAtStart: !hasListFromPage })
  if (!hasListFromPage) startAfresh()

  useBus('getActivities', () => void getActivities())
  useBus('forceGetActivities', () => {
    mountsAfresh = true
    replaceAll()
  })
  watch(() => [itemKey(), route.params.hierarchy_order], ([item], [before]) => {
    // Leaving the frame changes the parameters too.
    if (!Object.values(routes).some((own) => own === route.name)) return
    follow()
    if (item !== before) startAfresh()
  })
  onBeforeUnmount(() => { taken = Infinity })
}
