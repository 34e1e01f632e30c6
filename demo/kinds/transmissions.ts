import type { Id } from '@/api/records'
import type { Realtime } from '../areas/realtime'
import type { createKinds } from './index'
import type { Kind } from './kind'

const documents = { webinars: 'webcast', live_classes: 'live_class' } as const

type Kinds = ReturnType<typeof createKinds>

/** The live documents of all transmissions, and the one way to start and to end them. */
export function createTransmissions(kinds: Pick<Kinds, keyof typeof documents>, realtime: Realtime, learners: () => Id[]) {
  const publish = (kind: keyof typeof documents, id: Id, status: number) => realtime.set(`${documents[kind]}/${id}`, { s: status, st: status === 1 })

  // A webinar that is only announced has no document yet.
  for (const { id, status } of kinds.webinars.of(1)) if (status !== 2) publish('webinars', id, status)
  for (const { id, status } of kinds.live_classes.of(1)) publish('live_classes', id, status)

  /** 1 puts it on the air, 4 ends it: for every learner, on the record and on the live document. */
  return function transmit(kind: keyof typeof documents, id: Id, status: 1 | 4) {
    const row = kinds[kind] as Kind
    for (const learner of learners()) {
      const record = row.find(id, learner)
      Object.assign(record, { status })
      for (const evaluation of row.contentOf(record).evaluations) evaluation.allowed_to_answer = status === 4 && !evaluation.answered
    }
    publish(kind, id, status)
  }
}
