import { onBeforeUnmount, ref, shallowRef } from 'vue'

/** A finger hides what lies under it, so a near miss counts. */
const reach = 28
/** Near the edge of what can be seen, bars over it included, the page comes along. */
const edge = 130

const distance = ({ left, right, top, bottom }: DOMRect, x: number, y: number) =>
  Math.hypot(Math.max(left - x, 0, x - right), Math.max(top - y, 0, y - bottom))

/** The block that the element scrolls in; on phones the page itself. */
function scrollerOf(element: HTMLElement): HTMLElement | Window {
  for (let block = element.parentElement; block && block !== document.body; block = block.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(block).overflowY) && block.scrollHeight > block.clientHeight) return block
  }
  return window
}

/**
 * Drags something by mouse, pen or finger onto one of the elements that match the selector. A press that
 * doesn't move stays a click.
 */
export function useDrag<T>({ targets, start, drop }: { targets: string; start: (item: T) => void; drop: (target: HTMLElement | undefined) => void }) {
  const dragged = shallowRef<T>()
  const place = ref({ x: 0, y: 0 })
  const target = shallowRef<HTMLElement>()
  let release = () => {}

  function press(event: PointerEvent, item: T) {
    if (event.button !== 0 || !event.isPrimary) return
    release()
    const handle = event.currentTarget as HTMLElement
    const from = { x: event.clientX, y: event.clientY }
    const scroller = scrollerOf(handle)
    const gone = new AbortController()
    let frame = 0

    const follow = () => {
      const { x, y } = place.value
      const near = [...document.querySelectorAll<HTMLElement>(targets)]
        .map((element) => ({ element, away: distance(element.getBoundingClientRect(), x, y) }))
        .sort((one, other) => one.away - other.away)[0]
      target.value = near && near.away <= reach ? near.element : undefined
    }
    const scrollAlong = () => {
      const { top, bottom } = scroller instanceof Window ? { top: 0, bottom: Infinity } : scroller.getBoundingClientRect()
      const { y } = place.value
      // Only further that way: words often lie near the lower edge when they are picked up.
      const step = y < Math.min(Math.max(top, 0) + edge, from.y) ? -8 : y > Math.max(Math.min(bottom, window.innerHeight) - edge, from.y) ? 8 : 0
      if (step) {
        scroller.scrollBy(0, step)
        follow()
      }
      frame = requestAnimationFrame(scrollAlong)
    }

    const move = ({ clientX, clientY }: PointerEvent) => {
      if (dragged.value === undefined) {
        if (Math.hypot(clientX - from.x, clientY - from.y) < 6) return
        dragged.value = item
        start(item)
        frame = requestAnimationFrame(scrollAlong)
        // The click that ends a drag isn't one.
        window.addEventListener('click', (click) => click.stopPropagation(), { capture: true, once: true, signal: gone.signal })
      }
      place.value = { x: clientX, y: clientY }
      follow()
    }
    release = () => {
      cancelAnimationFrame(frame)
      dragged.value = undefined
      target.value = undefined
      release = () => {}
      // The browser sends the click right after the release.
      setTimeout(() => gone.abort())
    }
    const end = (hits: boolean) => () => {
      const wasDragged = dragged.value !== undefined
      const hit = hits ? target.value : undefined
      release()
      if (wasDragged) drop(hit)
    }

    handle.setPointerCapture(event.pointerId)
    handle.addEventListener('pointermove', move, { signal: gone.signal })
    handle.addEventListener('pointerup', end(true), { signal: gone.signal })
    handle.addEventListener('pointercancel', end(false), { signal: gone.signal })
  }

  onBeforeUnmount(() => release())
  return { dragged, place, target, press }
}
