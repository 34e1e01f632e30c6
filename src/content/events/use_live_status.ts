import { onScopeDispose, watch } from 'vue'
import type { Id } from '@/api/records'
import { dispatch, useGetter } from '@/core/state'
import { useLiveDocument } from '@/shared/use_live_document'
import { untilTaken } from '../sender'

const rows = {
  webinars: { collection: 'webcast', status: 'webinars/webinar_status', setStatus: 'webinars/SET_WEBINAR_STATUS', setOnline: 'webinars/SET_WEBINAR_IS_ONLINE' },
  live_classes: {
    collection: 'live_class', status: 'live_classes/live_class_status', setStatus: 'live_classes/SET_LIVE_CLASS_STATUS', setOnline: 'live_classes/SET_LIVE_CLASS_IS_ONLINE',
  },
} as const

export type LiveKind = keyof typeof rows

/** What the live document says: 1 live, 4 finished, nothing before its first answer. */
export const useLiveStatusOf = (kind: LiveKind) => useGetter(rows[kind].status)

/** The event whose status the store holds. */
let followed = ''

/** Keeps the store's status of a transmission up to date as long as the component lives. */
export function useLiveStatus(kind: LiveKind, id: () => Id | undefined) {
  const { collection, setStatus, setOnline } = rows[kind]
  const { document } = useLiveDocument<{ s: Id; st: boolean }>(collection, id)

  watch([document, id], ([fields, current]) => {
    const event = `${collection}/${current}`
    // Until its first answer the event has no status, least of all that of another one.
    if (!fields && event === followed) return
    followed = event
    dispatch(setStatus, [fields?.s ?? null])
    dispatch(setOnline, [fields?.st ?? false])
  }, { immediate: true })
}

/** With its beginning and its end an event allows other things: what was read before is read again, once for each status. */
export function useReadAgain(kind: LiveKind, known: () => { status?: number } | undefined, read: () => Promise<number>) {
  const status = useLiveStatusOf(kind)
  const difference = () => {
    const record = known()
    return record && status.value && Number(status.value) !== record.status ? `${record.status}, now ${status.value}` : undefined
  }
  let newest = 0
  onScopeDispose(() => { newest = NaN })
  watch(difference, (isBehind) => {
    if (!isBehind) return
    const own = ++newest
    // Not only until the status is known: what comes after it may be refused.
    void untilTaken(read, () => own === newest)
  }, { immediate: true })
}
