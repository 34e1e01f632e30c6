import { computed, watch } from 'vue'
import { $dateUtil } from '@/core/helpers/dates'
import { now } from '@/core/now'
import { retryRequestUntilAccepted } from '@/shared/retry_request'
import { hasUnsavedText } from '@/shared/use_unsaved_text_guard'

/**
 * Reloads data that depends on the date when a new day begins. If this fails, the request is sent again later, because
 * a phone may still be offline after it was asleep.
 * `reload` returns the HTTP status, or 0 without a response.
 */
export function useReloadOnNewDay(reload: () => Promise<number>) {
  const today = computed(() => $dateUtil.fDateDB(now.value))
  watch(today, (_today, _yesterday, onCleanup) => {
    let isStillToday = true
    onCleanup(() => {
      isStillToday = false
    })
    void retryRequestUntilAccepted(
      // If the user is typing, try again later. A reload could remove the dialog with the text.
      async () => (hasUnsavedText() ? 0 : reload()),
      () => isStillToday,
    )
  })
}
