import { shallowRef, watch } from 'vue'
import { realtime } from '@/core/realtime'
import type { Id } from '@/api/records'

/**
 * Subscribes to a document of the realtime database: `const { document, isLoading } =
 * useRealtimeDocument<Ranking>('ranking', () => id)`. Unsubscribes when the component is unmounted
 * or the id changes. Without an id, nothing is loaded.
 */
export function useRealtimeDocument<T extends object>(collection: string, getDocumentId: () => Id | null | undefined) {
  const document = shallowRef<T>()
  const isLoading = shallowRef(false)

  watch(
    getDocumentId,
    (id, _, onCleanup) => {
      document.value = undefined
      isLoading.value = Boolean(id)
      if (!id) return

      let isSubscribed = true
      const onChange = (fields?: T) => {
        document.value = fields
        isLoading.value = false
      }
      const onAccessDenied = () => {
        if (isSubscribed) isLoading.value = false
      }
      const unsubscribe = realtime.watchDocument<T>(`${collection}/${id}`, onChange, onAccessDenied)
      onCleanup(() => {
        isSubscribed = false
        unsubscribe()
      })
    },
    { immediate: true },
  )

  return { document, isLoading }
}
