import { computed, watch } from 'vue'
import { $dateUtil } from '@/core/helpers/dates'
import { now } from '@/core/now'
import { isPageCovered } from '@/core/router'
import { retryDelay } from '@/shared/retry_request'

/**
 * Reloads data that depends on the date when a new day begins. After that, `canRetry` has to return whether the request
 * has failed and should be sent again. A phone may still be offline after it was asleep.
 */
export function useReloadOnNewDay(reload: () => Promise<void>, canRetry: () => boolean) {
  const today = computed(() => $dateUtil.fDateDB(now.value))

  watch(today, async (_today, _yesterday, onCleanup) => {
    /** False after the next change of the date, and after the component was unmounted. */
    let isStillNeeded = true
    onCleanup(() => {
      isStillNeeded = false
    })

    while (isStillNeeded) {
      // If a dialog is open, wait. A reload could remove the card that the dialog belongs to.
      if (!isPageCovered()) {
        await reload()
        if (!canRetry()) return
      }
      await new Promise((resolve) => setTimeout(resolve, retryDelay))
    }
  })
}
