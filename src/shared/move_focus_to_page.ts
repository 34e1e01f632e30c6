import { watch } from 'vue'
import { useRoute } from 'vue-router'
import { isMobile } from '@/core/platform'
import { waitUntilPageCanScroll } from '@/core/router'

/** On desktops, the Tab key then continues at the start of the page, and not in the header or a menu. */
export async function moveFocusToPage() {
  if (isMobile) return
  let hasPressedKey = false
  const onKeyDown = () => {
    hasPressedKey = true
  }
  document.addEventListener('keydown', onKeyDown, { once: true })
  // A dialog that closes, such as the search, first gives the focus back to the button that has opened it.
  await waitUntilPageCanScroll()
  document.removeEventListener('keydown', onKeyDown)
  const page = document.querySelector('main')
  // While a dialog covered the page, the user may have moved the focus with the Tab key.
  if (!page || page.contains(document.activeElement) || hasPressedKey) return
  page.tabIndex = -1
  page.focus({ preventScroll: true })
  // Otherwise, a click on a text would focus the page, and the Tab key would then scroll to its start.
  for (const eventName of ['mousedown', 'blur'])
    page.addEventListener(eventName, () => page.removeAttribute('tabindex'), { once: true })
}

/**
 * For layouts. Their header, menus and footer stay when the user opens another page. After a click on one of their links, the
 * space key would click it again, and the Tab key would continue behind it.
 */
export function useMoveFocusToNewPage() {
  const route = useRoute()
  watch(() => route.path, moveFocusToPage, { flush: 'post' })
}
