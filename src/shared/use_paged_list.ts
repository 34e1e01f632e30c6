import { nextTick, onBeforeUnmount, onMounted, ref, type Ref, shallowRef } from 'vue'
import type { PagedResponse } from '@/api/paged'
import { logFailure } from '@/core/reporting/log_failure'

const shortestPause = 5_000
const longestPause = 60_000
/** Scrolling asks again sooner, but no failing server is asked at every step of the wheel. */
const pauseForScroll = 1_000

interface Options {
  /** An element after the last item. */
  end: Readonly<Ref<HTMLElement | null>>
  size?: number
}

/**
 * A list that grows page by page as its end comes near. The first page loads when the screen is mounted; `restart`
 * begins anew after a change of the query, and an answer to the old query is dropped.
 */
export function usePagedList<T>(load: (page: { page_size: number; page: number }) => Promise<PagedResponse<T>>, { end, size = 8 }: Options) {
  const items = ref([]) as Ref<T[]>
  const count = shallowRef(0)
  const isLoading = shallowRef(false)
  const hasFailed = shallowRef(false)

  let page = 1
  let hasNext = true
  let isNear = false
  let newestQuery = 0
  let pause = shortestPause
  let failedAt = 0
  let retry: ReturnType<typeof setTimeout> | undefined

  async function ask() {
    if (isLoading.value || !hasNext) return
    const query = newestQuery
    clearTimeout(retry)
    isLoading.value = true
    try {
      const answer = await load({ page_size: size, page })
      if (query !== newestQuery) return
      items.value.push(...answer.results)
      count.value = answer.count
      hasNext = Boolean(answer.next)
      page += 1
      pause = shortestPause
      failedAt = 0
      hasFailed.value = false
    } catch (error) {
      logFailure(error)
      if (query !== newestQuery) return
      hasFailed.value = true
      failedAt = Date.now()
      askAfter(pause)
      pause = Math.min(pause * 2, longestPause)
    }
    isLoading.value = false
    if (!hasFailed.value) void nextTick(lookAgain)
  }

  function askAfter(milliseconds: number) {
    clearTimeout(retry)
    retry = setTimeout(() => { if (isNear) void ask() }, milliseconds)
  }

  const askSoon = () => askAfter(Math.max(0, failedAt + pauseForScroll - Date.now()))

  function restart() {
    newestQuery += 1
    items.value = []
    page = 1
    hasNext = true
    isLoading.value = false
    hasFailed.value = false
    failedAt = 0
    pause = shortestPause
    void ask()
  }

  const observer = new IntersectionObserver((entries) => {
    isNear = entries.at(-1)!.isIntersecting
    if (isNear) askSoon()
  }, { rootMargin: '500px' })

  /** The observer tells only changes, but begins with a report: while the view isn't full, the end stays near. */
  function lookAgain() {
    observer.disconnect()
    if (end.value) observer.observe(end.value)
  }

  const onScroll = () => { if (hasFailed.value && !isLoading.value) askSoon() }

  onMounted(() => {
    document.addEventListener('scroll', onScroll, { passive: true, capture: true })
    lookAgain()
    restart()
  })
  onBeforeUnmount(() => {
    newestQuery += 1
    clearTimeout(retry)
    observer.disconnect()
    document.removeEventListener('scroll', onScroll, { capture: true })
  })

  return { items, count, isLoading, hasFailed, restart }
}
