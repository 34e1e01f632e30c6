import type { QTable } from 'quasar'
import { type ShallowRef, watch } from 'vue'

/**
 * For tables with several pages. The buttons that change the page are below the rows. So after a click, this scrolls up to the
 * first row if it isn't visible.
 */
export function useScrollToFirstRow(table: Readonly<ShallowRef<QTable | null>>) {
  watch(
    () => table.value?.computedRows[0]?.id as unknown,
    (_, previousId) => {
      const hasJustOpened = previousId === undefined
      if (hasJustOpened) return
      const firstRow = (table.value?.$el as Element | undefined)?.querySelector('tbody tr, .q-table__grid-content > *')
      firstRow?.scrollIntoView({ block: 'nearest' })
    },
    { flush: 'post' },
  )
}
