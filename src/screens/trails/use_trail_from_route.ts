import { onBeforeUnmount, watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { readLearningTrail } from '@/api/trails'
import { useEventBusListener } from '@/core/event_bus'
import { getErrorResponse } from '@/core/http'
import { notify } from '@/core/notify'
import { useLatestRequest } from '@/shared/use_latest_request'

/**
 * Loads the learning trail in the URL. When the user may have finished an item of the trail, loads the trail again to
 * unlock the next item.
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

  /** If the request fails, the old data stays, without an error message. */
  const loadTrail = () => load(String(route.params.id))

  /** For reloads that the user has caused with a click, and whose errors the user should see. */
  async function reload() {
    await loadTrail()
    if (hasFailed.value && trail.value) notify('negative', 'error_loading_data')
  }

  function loadTrailIfTabIsVisible() {
    if (document.visibilityState === 'visible') void loadTrail()
  }

  void loadTrail()
  watch(
    () => route.params.id,
    () => {
      // When the user leaves this page, the id changes, too. Ignore that change.
      if (route.name !== 'trail') return
      reset()
      void loadTrail()
    },
  )
  // The user may have finished an item: a podcast, an activity of a course, or anything in another tab.
  useEventBusListener('podcastEnded', () => void loadTrail())
  // Emitted when the server has saved the user's progress in a course. The user may already be back on this page.
  useEventBusListener('getActivities', () => void loadTrail())
  document.addEventListener('visibilitychange', loadTrailIfTabIsVisible)
  onBeforeUnmount(() => document.removeEventListener('visibilitychange', loadTrailIfTabIsVisible))

  return { trail, isLoading, hasFailed, reload }
}
