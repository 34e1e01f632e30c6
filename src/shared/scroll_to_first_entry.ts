import type { QList, QTable } from 'quasar'
import { type ShallowRef, watch, type WatchSource } from 'vue'

/**
 * For lists with several pages. The buttons that change the page are below the entries. So when `page` changes, this scrolls up
 * to the first entry if it isn't visible.
 */
export function useScrollToFirstEntry(list: Readonly<ShallowRef<QList | QTable | null>>, page: WatchSource) {
  watch(
    page,
    (_, previousPage) => {
      const hasJustAppeared = previousPage === undefined
      if (hasJustAppeared) return
      // An entry may be higher than the window. So scroll to the first line of a list item or to the row of a table.
      const firstEntry = (list.value?.$el as Element | undefined)?.querySelector(
        '.q-item__label, tbody tr, .q-table__grid-content > *',
      )
      firstEntry?.scrollIntoView({ block: 'nearest' })
    },
    { flush: 'post' },
  )
}

/** The same for a table that splits its rows into pages by itself. */
export const useScrollToFirstRow = (table: Readonly<ShallowRef<QTable | null>>) =>
  useScrollToFirstEntry(table, () => table.value?.computedRows[0]?.id as unknown)
