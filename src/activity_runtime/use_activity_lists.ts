import type { AxiosError } from 'axios'
import { watch } from 'vue'
import { useRoute } from 'vue-router'
import type { ActivityRecord } from '@/api/activities'
import { keepKeys } from '@/content/activities/build_activity_list'
import { useBus } from '@/core/event_bus'
import { notify } from '@/core/notify'
import { withOverlay } from '@/core/overlay'
import { logFailure } from '@/core/reporting/log_failure'
import { dispatch, getter } from '@/core/state'
import { useSessionFrame } from '@/session/use_session_frame'
import type { ActivityContext } from './contexts'

/** Keeps the store's two lists up to date while the learner works through them. */
export function useActivityLists({ pages, load }: ActivityContext) {
  const route = useRoute()
  /** The next completed load replaces the page list too; it keeps what was done here between loads. */
  let replacesPageList = true
  /** An assessment has asked for a fresh start. */
  let mountsAfresh = false
  let asked = 0
  let taken = 0

  const follow = () => dispatch('activities/SET_ACTIVITY', [String(route.params.hierarchy_order), String(route.params.id)])

  async function getActivities() {
    const item = itemKey()
    const call = ++asked
    try {
      await withOverlay(async () => {
        const answer = await load({ ...route.params })
        // The learner has moved on to another item, or a newer answer is there already.
        if (item !== itemKey() || call < taken) return
        taken = call
        const list = keepKeys(answer, getter('activities/activities') as ActivityRecord[], mountsAfresh)
        if (replacesPageList) dispatch('activities/SET_ACTIVITIES', [list])
        dispatch('activities/SET_ACTIVITIES_MENU_LOADING', [list, false])
        replacesPageList = false
        mountsAfresh = false
      })
    } catch (error) {
      logFailure(error)
      if ((error as AxiosError).response?.status === 404) notify('negative', 'not_allowed_or_page_not_found')
    }
  }

  const itemKey = () => `${String(route.params.id_trail ?? '')}/${String(route.params.id)}`

  /** Another item's activities must be neither shown nor reported while this one's are on their way. */
  function startAfresh() {
    dispatch('activities/SET_ACTIVITIES', [[]])
    dispatch('activities/SET_ACTIVITIES_MENU_LOADING', [[], true])
    replacesPageList = true
    void getActivities()
  }

  const hasListFromPage = getter('activities/activities_menu').length > 0 && Object.values(pages).includes(getter('utils/route_from') ?? '')
  dispatch('activities/SET_BLOCK_ACTIVITIES_MENU', [false])
  dispatch('utils/SET_ROUTE_FROM', undefined)
  follow()
  useSessionFrame({ forceOnGetAll: false, leadsHome: false, loadsAtStart: !hasListFromPage })
  if (!hasListFromPage) startAfresh()

  useBus('getActivities', () => void getActivities())
  useBus('forceGetActivities', () => {
    replacesPageList = true
    mountsAfresh = true
    void getActivities()
  })
  watch(() => [itemKey(), route.params.hierarchy_order], ([item], [before]) => {
    // Leaving the frame changes the parameters too.
    if (!route.params.hierarchy_order) return
    follow()
    if (item !== before) startAfresh()
  })
}
