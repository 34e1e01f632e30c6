import type { ShallowRef } from 'vue'
import type { QScrollArea } from 'quasar'

/** Moves a horizontal strip by one step; it stops at its ends. */
export function useScrollCarousel(strip: Readonly<ShallowRef<QScrollArea | null>>) {
  return (direction: 'left' | 'right') => {
    const area = strip.value
    area?.setScrollPosition('horizontal', area.getScrollPosition().left + (direction === 'left' ? -300 : 300), 200)
  }
}
