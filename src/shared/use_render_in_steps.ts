import { computed, onScopeDispose, type Ref, ref, watch } from 'vue'

const stepSize = 50

/**
 * For lists that the server sends as a whole, and that may contain thousands of items. Renders 50
 * items, and 50 more each time the user scrolls to the end: `const { renderedItems, hasMore } =
 * useRenderInSteps(() => items, useTemplateRef('end'))`. `end` is an element after the last item:
 * `<li v-if="hasMore" ref="end" aria-hidden="true" />`. It needs a padding. Without a size, it
 * could be a fraction of a pixel outside the visible area.
 */
export function useRenderInSteps<T>(getItems: () => T[], end: Readonly<Ref<HTMLElement | null>>) {
  const renderedCount = ref(stepSize)
  const observer = new IntersectionObserver((entries) => {
    if (entries.at(-1)!.isIntersecting) renderedCount.value += stepSize
  })
  // Restart the observer after each step, because a running observer only reports changes.
  watch(
    [end, renderedCount],
    () => {
      observer.disconnect()
      if (end.value) observer.observe(end.value)
    },
    { flush: 'post' },
  )
  onScopeDispose(() => observer.disconnect())

  return {
    renderedItems: computed(() => getItems().slice(0, renderedCount.value)),
    hasMore: computed(() => getItems().length > renderedCount.value),
  }
}
