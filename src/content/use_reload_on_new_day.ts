import { computed, watch } from 'vue'
import { $dateUtil } from '@/core/helpers/dates'
import { now } from '@/core/now'
import { retryDelay } from '@/shared/retry_request'
import { hasUnsavedText } from '@/shared/use_unsaved_text_guard'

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
      // If the user is typing, wait. A reload could remove the dialog with the text.
      if (!hasUnsavedText()) {
        await reload()
        if (!canRetry()) return
      }
      await new Promise((resolve) => setTimeout(resolve, retryDelay))
    }
  })
}
