import { watch } from 'vue'
import type { Id } from '@/api/records'
import { dispatch, useGetter } from '@/core/state'
import { useLiveDocument } from '@/shared/use_live_document'

const rows = {
  webinars: { collection: 'webcast', status: 'webinars/SET_WEBINAR_STATUS', isOnline: 'webinars/SET_WEBINAR_IS_ONLINE' },
  live_classes: { collection: 'live_class', status: 'live_classes/SET_LIVE_CLASS_STATUS', isOnline: 'live_classes/SET_LIVE_CLASS_IS_ONLINE' },
} as const

export type LiveKind = keyof typeof rows

const getters = { webinars: 'webinars/webinar_status', live_classes: 'live_classes/live_class_status' } as const

/** What the live document says: 1 live, 4 finished, nothing before its first answer. */
export const useLiveStatusOf = (kind: LiveKind) => useGetter(getters[kind])

/** The event whose status the store holds. */
let followed = ''

/** Keeps the store's status of a transmission up to date as long as the component lives. */
export function useLiveStatus(kind: LiveKind, id: () => Id | undefined) {
  const { collection, status, isOnline } = rows[kind]
  const { document } = useLiveDocument<{ s: Id; st: boolean }>(collection, id)

  watch([document, id], ([fields, current]) => {
    const event = `${collection}/${current}`
    // Until its first answer the event has no status, least of all that of another one.
    if (!fields && event === followed) return
    followed = event
    dispatch(status, [fields?.s ?? null])
    dispatch(isOnline, [fields?.st ?? false])
  }, { immediate: true })
}
