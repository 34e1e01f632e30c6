import { onBeforeUnmount, onMounted, type Ref } from 'vue'

/** Calls `onEndNear` when the end of a list is less than 500 pixels away from the viewport. */
export function useEndObserver(end: Readonly<Ref<HTMLElement | null>>, onEndNear: () => void) {
  let isEndNear = false

  const observer = new IntersectionObserver(
    (entries) => {
      isEndNear = entries.at(-1)!.isIntersecting
      if (isEndNear) onEndNear()
    },
    { rootMargin: '500px' },
  )

  /** The observer only reports changes. After a restart, it calls `onEndNear` again if the end is still near. */
  function restart() {
    observer.disconnect()
    if (end.value) observer.observe(end.value)
  }

  onMounted(restart)
  onBeforeUnmount(() => observer.disconnect())

  return { isEndNear: () => isEndNear, restart }
}
