import { onBeforeUnmount, watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { readLearningTrail } from '@/api/trails'
import { useEventBusListener } from '@/core/event_bus'
import { getErrorResponse } from '@/core/http'
import { notify } from '@/core/notify'
import { useLatestRequest } from '@/shared/use_latest_request'

/**
 * Loads the learning trail in the URL. When the user may have finished an item, reloads the trail
 * to unlock the next item.
 */
export function useLearningTrailFromRoute() {
  const route = useRoute()
  const router = useRouter()

  const {
    data: trail,
    isLoading,
    hasFailed,
    load,
    reset,
  } = useLatestRequest(readLearningTrail, (error) => {
    if (getErrorResponse(error)?.status !== 404) return
    reset()
    notify('negative', 'not_allowed_or_page_not_found')
    void router.replace({ name: 'trails' })
  })
  /** Reloads the trail in the background. If the request fails, the old data stays, without an error message. */
  const reloadInBackground = () => load(String(route.params.id))
  async function reload() {
    await reloadInBackground()
    if (hasFailed.value && trail.value) notify('negative', 'error_loading_data')
  }

  watch(
    () => route.params.id,
    () => {
      // When the user leaves this page, the id changes, too. Ignore that change.
      if (route.name !== 'trail') return
      reset()
      void reload()
    },
  )
  useEventBusListener('podcastEnded', () => void reloadInBackground())
  // This event is emitted when the server has saved the user's progress in a course. The user may
  // already be back on this page.
  useEventBusListener('getActivities', () => void reloadInBackground())
  // When the user returns to this tab, reload the trail: the user may have finished an item in another tab.
  const reloadIfVisible = () => {
    if (document.visibilityState === 'visible') void reloadInBackground()
  }
  document.addEventListener('visibilitychange', reloadIfVisible)
  onBeforeUnmount(() => document.removeEventListener('visibilitychange', reloadIfVisible))
  void reload()

  return { trail, isLoading, hasFailed, reload }
}
