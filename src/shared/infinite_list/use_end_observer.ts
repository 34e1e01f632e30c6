import { nextTick, onBeforeUnmount, onMounted, type Ref, shallowRef, watch } from 'vue'

/** Tells when the end of a list is less than 500 pixels away from the viewport. */
export function useEndObserver(end: Readonly<Ref<HTMLElement | null>>) {
  const isEndNear = shallowRef(false)

  const observer = new IntersectionObserver(
    (entries) => {
      isEndNear.value = entries.at(-1)!.isIntersecting
    },
    { rootMargin: '500px' },
  )

  function startObserver() {
    observer.disconnect()
    if (end.value) observer.observe(end.value)
  }

  /** Call this when the list has new items. The observer only reports changes, but the end may still be near. */
  function restart() {
    isEndNear.value = false
    void nextTick(startObserver)
  }

  onMounted(startObserver)
  onBeforeUnmount(() => observer.disconnect())

  async function waitUntilEndIsNear() {
    if (!isEndNear.value) await new Promise((resolve) => watch(isEndNear, resolve, { once: true }))
  }

  return { isEndNear, restart, waitUntilEndIsNear }
}
