import { defineModule } from '../define_module'
import type { Id } from '@/api/records'

/** What the store itself needs to know of an activity; the full record is the activity runtime's. */
export interface ActivityEntry {
  hierarchy_order: Id
  type_id?: Id
  type_activity?: unknown
  uid?: string
}

const initialState = () => ({
  activities: [] as ActivityEntry[],
  activities_menu: [] as ActivityEntry[],
  hierarchy_order: null as Id | null,
  id: null as Id | null,
  loading: false,
  block_activities_menu: false,
})

type ActivityList = ReturnType<typeof initialState>

/** One module for each kind of item whose activities are worked through. All take the same actions: one frame sends them. */
const activityList = () => defineModule({
  state: initialState,
  actions: {
    SET_ACTIVITIES: ['activities'],
    SET_ACTIVITIES_MENU_LOADING: ['activities_menu', 'loading'],
    SET_ACTIVITY: ['hierarchy_order', 'id'],
    SET_BLOCK_ACTIVITIES_MENU: ['block_activities_menu'],
  },
  custom: {
    /**
     * Lays the patch over the store's own entry at that position. The answer that brings the patch may come
     * after another item's list has taken the place; then the entry is another activity and stays as it is.
     */
    SET_ACTIVITY_DATA(state: ActivityList, [activity, patch]: [ActivityEntry, Record<string, unknown>]) {
      state.activities = state.activities.map((entry) => {
        const same = String(entry.hierarchy_order) === String(activity.hierarchy_order)
          && entry.type_id === activity.type_id && entry.type_activity === activity.type_activity
        return same ? { ...entry, ...patch, uid: entry.uid } : entry
      })
    },
    CLEAR_ACTIVITIES(state: ActivityList, _nothing: []) {
      Object.assign(state, initialState())
    },
  },
})

export const activities = activityList()
export const activities_live_class = activityList()
export const activities_presential = activityList()
export const activities_webinar = activityList()
