import { ref, type Ref, watch } from 'vue'
import { duplicateFirstHistoryEntry } from '@/core/browser_history'
import { isMobile } from '@/core/platform'

/** Fullscreen mode of a document. The document enlarges itself by CSS. */
export function useDocumentFullscreen(documentElement: Readonly<Ref<HTMLElement | null>>) {
  const isFullscreen = ref(false)

  watch(
    isFullscreen,
    (isOn) => {
      if (!isMobile) return
      // The back button exits fullscreen. With a single history entry, it would close the app. So add a second entry.
      if (isOn) duplicateFirstHistoryEntry()
      // In fullscreen, the page or dialog below becomes shorter and scrolls up. So scroll back to the document.
      else documentElement.value?.scrollIntoView({ block: 'nearest' })
    },
    { flush: 'post' },
  )

  function exitOnEscape(event: KeyboardEvent) {
    if (!isFullscreen.value) return
    // Without this line, the Escape key would also close the dialog that contains the document.
    event.stopPropagation()
    isFullscreen.value = false
  }

  return { isFullscreen, exitOnEscape }
}
