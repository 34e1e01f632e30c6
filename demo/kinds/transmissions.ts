import type { Id } from '@/api/records'
import type { Realtime } from '../areas/realtime'
import { sessionId, sessionStatus } from '../data/event_contents'
import type { createKinds } from './index'
import type { Kind } from './kind'

const documents = { webinars: 'webcast', live_classes: 'live_class' } as const
type Transmitted = keyof typeof documents

type Kinds = ReturnType<typeof createKinds>

/** The live documents of all transmissions, and the one way to start and to end them. */
export function createTransmissions(kinds: Pick<Kinds, Transmitted | 'presentials'>, realtime: Realtime, learners: () => Id[]) {
  const publish = (kind: Transmitted, id: Id, status: number, isOnline = status === 1) => realtime.set(`${documents[kind]}/${id}`, { s: status, st: isOnline })

  // A webinar that is only announced has no document yet.
  for (const { id, status } of kinds.webinars.of(1)) if (status !== 2) publish('webinars', id, status)
  for (const { id, status } of kinds.live_classes.of(1)) publish('live_classes', id, status)
  for (const { id, event_dates } of kinds.presentials.of(1)) event_dates.forEach((_, index) => publishSession(id, index))

  function publishSession(id: number, index: number) {
    const date = kinds.presentials.find(id).event_dates[index]!
    const status = sessionStatus(date)
    if (date.presential_event_date_type_slug === 'webcast') publish('webinars', sessionId(id, index), status, status === 6)
    if (date.presential_event_date_type_slug === 'live_class') publish('live_classes', sessionId(id, index), status, status === 5)
  }

  return {
    /** 1 puts it on the air, 4 ends it: for every learner, on the record and on the live document. */
    transmit(kind: Transmitted, id: Id, status: 1 | 4) {
      const row = kinds[kind] as Kind
      for (const learner of learners()) {
        const record = row.find(id, learner)
        Object.assign(record, { status })
        for (const evaluation of row.contentOf(record).evaluations) evaluation.allowed_to_answer = status === 4 && !evaluation.answered
      }
      publish(kind, id, status)
    },
    /** The same for one date of a face-to-face class, counted from 0. */
    transmitSession(id: number, index: number, isOn: boolean) {
      for (const learner of learners()) kinds.presentials.find(id, learner).event_dates[index]!.isOn = isOn
      publishSession(id, index)
    },
  }
}
