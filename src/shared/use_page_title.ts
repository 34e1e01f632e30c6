import { onBeforeUnmount, watchEffect } from 'vue'
import { t } from '@/texts'

/** Shows the page's title and the product name in the browser tab, until the component is unmounted. */
export function usePageTitle(getTitle: () => string | undefined) {
  watchEffect(() => {
    document.title = [getTitle(), t('project_name')].filter(Boolean).join(' | ')
  })
  onBeforeUnmount(() => {
    document.title = t('project_name')
  })
}
