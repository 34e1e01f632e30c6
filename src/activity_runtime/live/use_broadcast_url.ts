import { computed, ref, watch } from 'vue'
import { $eventBus } from '@/core/event_bus'
import { useGetter } from '@/core/state'

/** In milliseconds. */
const reloadInterval = 15_000

/**
 * Returns the URL of a webinar's video, or an empty string.
 * - The company may add the URL after the start of the webinar, or replace a URL that has stopped working. So the activity
 *   list is reloaded while there is no URL, and while `isBroken` returns true.
 * - After the broadcast, the last URL stays, so that the player can show the last seconds.
 */
export function useBroadcastUrl(getCurrentUrl: () => string | null | undefined, isBroken = () => false) {
  const url = ref('')
  watch(
    getCurrentUrl,
    (currentUrl) => {
      if (currentUrl) url.value = currentUrl
    },
    { immediate: true },
  )

  const isWebinarOnline = useGetter('webinars/webinar_is_online')
  const needsNewUrl = computed(() => isWebinarOnline.value && (!url.value || isBroken()))
  watch(
    needsNewUrl,
    (needsReloads, _, onCleanup) => {
      if (!needsReloads) return
      const timer = setInterval(() => $eventBus.emit('getActivities', []), reloadInterval)
      onCleanup(() => clearInterval(timer))
    },
    { immediate: true },
  )
  return url
}
