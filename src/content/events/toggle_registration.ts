import { toRaw } from 'vue'
import { type EventIds, type EventKind, readEvent, toggleRegistration } from '@/api/events'
import { t } from '@/texts'
import { $eventBus } from '@/core/event_bus'
import { refusal } from '@/core/http'
import { notify, showNotice } from '@/core/notify'
import { withOverlay } from '@/core/overlay'
import { logFailure } from '@/core/reporting/log_failure'
import { type AnyEvent, eventRow } from './kinds'

// One request both registers and withdraws: sent twice, or by a record that is out of date, it does the opposite of
// what the learner wants.

/** Records that may be wrong: their request is under way, or its answer was lost. */
const outOfDate = new WeakSet<object>()

/** Reads such a record again. False where that isn't possible now. */
export async function bringUpToDate(kind: EventKind, event: AnyEvent, ids: EventIds) {
  if (!outOfDate.has(toRaw(event))) return true
  try {
    Object.assign(event, await withOverlay(() => readEvent(kind, ids)))
    return outOfDate.delete(toRaw(event))
  } catch (error) {
    logFailure(error)
    return false
  }
}

/** The learner may have done it already, in another tab or on the phone. Nobody is kept from trying where that can't be read. */
async function isRegisteredNow(kind: EventKind, ids: EventIds) {
  try {
    return Boolean((await readEvent(kind, ids) as AnyEvent)[eventRow(kind).registered])
  } catch (error) {
    logFailure(error)
    return undefined
  }
}

/** Registers the learner or withdraws, whichever the record doesn't say yet, and tells how it went. */
export async function changeRegistration(kind: EventKind, event: AnyEvent, ids: EventIds, receivesEmails: boolean) {
  if (outOfDate.has(toRaw(event))) return
  outOfDate.add(toRaw(event))
  const { name, registered, reload } = eventRow(kind)
  const wanted = !event[registered]
  try {
    const isRegistered = await withOverlay(async () =>
      (await isRegisteredNow(kind, ids)) === wanted ? wanted : toggleRegistration(kind, ids, receivesEmails), 'everywhere')
    Object.assign(event, { [registered]: isRegistered })
    outOfDate.delete(toRaw(event))
    if (isRegistered) notify('positive', `successfully_signed_up_for_the_${name}`, 'fal fa-calendar-plus')
    else notify('positive', `unsubscribe_successfully_for_the_${name}`, 'fal fa-calendar-minus')
  } catch (error) {
    logFailure(error)
    const isFull = refusal<{ orientation?: string } | null>(error)?.data?.orientation === 'no_vacancy'
    if (isFull) showNotice('negative', t('no_vacancy'), { icon: 'fal fa-users-slash', position: 'top' })
    else notify('negative', 'an_unexpected_error_has_occurred_try_again')
    await bringUpToDate(kind, event, ids)
  }
  $eventBus.emit(reload)
}

/** Who withdraws from a full event may change their mind: the server's number comes only with the next list. */
export function freeSeat(kind: EventKind, event: AnyEvent) {
  const { seats } = eventRow(kind)
  if (seats) Object.assign(event, { [seats]: Number(event[seats]) + 1 })
}
