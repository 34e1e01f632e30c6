import { onBeforeUnmount, watchEffect } from 'vue'
import { t } from '@/texts'

/** Names the page in the browser's title, before the product's name, as long as it is shown. */
export function usePageTitle(title: () => string | undefined) {
  watchEffect(() => { document.title = [title(), t('project_name')].filter(Boolean).join(' | ') })
  onBeforeUnmount(() => { document.title = t('project_name') })
}
