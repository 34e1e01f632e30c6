import { onScopeDispose, watch } from 'vue'
import type { EventKind } from '@/api/events'
import type { Id } from '@/api/records'
import { now } from '@/core/now'
import { dispatch, useGetter } from '@/core/state'
import { useLiveDocument } from '@/shared/use_live_document'
import { untilTaken } from '../sender'
import { type AnyEvent, eventRow } from './kinds'

const rows = {
  webinars: { collection: 'webcast', status: 'webinars/webinar_status', setStatus: 'webinars/SET_WEBINAR_STATUS', setOnline: 'webinars/SET_WEBINAR_IS_ONLINE' },
  live_classes: {
    collection: 'live_class', status: 'live_classes/live_class_status', setStatus: 'live_classes/SET_LIVE_CLASS_STATUS', setOnline: 'live_classes/SET_LIVE_CLASS_IS_ONLINE',
  },
} as const

export type LiveKind = keyof typeof rows

/** What the live document says: 1 live, 4 finished, nothing before its first answer. */
export const useLiveStatusOf = (kind: LiveKind) => useGetter(rows[kind].status)

interface Fields {
  s: Id
  st: boolean
}

const day = 24 * 60 * 60_000

/** For an event among others: its record may be from before it has begun or ended, but around that time its live document tells. */
export function useNewestStatus(kind: EventKind, event: () => AnyEvent) {
  if (kind === 'presentials') return () => event().status
  const isNear = () => Math.abs(Date.parse(eventRow(kind).dates(event())[0]!) - now.value.getTime()) < day
  const { document } = useLiveDocument<Fields>(rows[kind].collection, () => (isNear() ? event().id : undefined))
  return () => Number(document.value?.s ?? event().status)
}

/** The event whose status the store holds. */
let followed = ''

/** Keeps the store's status of a transmission up to date as long as the component lives. */
export function useLiveStatus(kind: LiveKind, id: () => Id | undefined) {
  const { collection, setStatus, setOnline } = rows[kind]
  const { document } = useLiveDocument<Fields>(collection, id)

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
