import { computed, onBeforeUnmount } from 'vue'
import { router } from '@/core/router'
import { getter } from '@/core/state'

/**
 * While somebody writes in a dialog, only its own buttons close it: `<PanelDialog v-bind="keepsOpen">`. The browser's
 * back key and links would leave the page together with the text; the end of the session still does.
 */
export function useUnsavedText(isWriting: () => boolean) {
  onBeforeUnmount(router.beforeEach(() => !isWriting() || !getter('common/access_token')))
  return computed(() => ({ noBackdropDismiss: isWriting(), noEscDismiss: isWriting(), noRouteDismiss: isWriting() }))
}
