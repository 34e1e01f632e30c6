import { scroll } from 'quasar'
import type { Ref } from 'vue'

/** Moves a strip that scrolls sideways by one step; it stops at its ends. */
export function useScrollCarousel(strip: Readonly<Ref<HTMLElement | null>>) {
  return (direction: 'left' | 'right') => {
    if (strip.value) scroll.setHorizontalScrollPosition(strip.value, strip.value.scrollLeft + (direction === 'left' ? -300 : 300), 200)
  }
}
