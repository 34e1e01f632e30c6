import { type CertificateReply, readCertificate } from '@/api/courses'
import { readEventCertificate } from '@/api/event_contents'
import type { ModuleStatistics, Results } from '@/api/progress'
import type { Id, ImageVariant } from '@/api/records'
import { contentKinds, type courseKinds } from '@/content/kinds'
import { selectedClient } from '@/session/selected_client'

// What the server calls the learner's figures and results, by kind of content. The order is that of cards and tabs.

export interface LearningModule {
  kind: (typeof courseKinds)[number]
  /** How much of it is finished, in per cent. */
  progress: string
  /** In `qty_<counts>_published` and `qty_<counts>_certified`. */
  counts: string
  /** Kinds that end with a certificate: what their results are called, how a result's own fields begin, and its picture. */
  results?: { type: string; stem: string; readCertificate: (id: Id) => Promise<CertificateReply> }
}

export const learningModules: LearningModule[] = [
  {
    kind: 'courses', progress: 'user_group_training_progress', counts: 'group_trainings',
    results: { type: 'group_trainings', stem: 'group_training', readCertificate },
  },
  { kind: 'trails', progress: 'user_trails_progress', counts: 'trails' },
  {
    kind: 'presentials', progress: 'user_presential_progress', counts: 'presential',
    results: { type: 'presential_events', stem: 'presential_event', readCertificate: (id) => readEventCertificate('presentials', { id }) },
  },
  {
    kind: 'live_classes', progress: 'user_live_classes_progress', counts: 'live_classes',
    results: { type: 'live_classes', stem: 'live_class', readCertificate: (id) => readEventCertificate('live_classes', { id }) },
  },
  {
    kind: 'webinars', progress: 'user_webcasts_progress', counts: 'webcasts',
    results: { type: 'webcasts', stem: 'webcast', readCertificate: (id) => readEventCertificate('webinars', { id }) },
  },
  { kind: 'podcasts', progress: 'user_podcasts_progress', counts: 'podcasts' },
]

/** Those that the selected firm has. */
export const offeredModules = () => learningModules.filter(({ kind }) => selectedClient()?.[contentKinds[kind].flag])

/** How far the learner is with a kind. */
export const figuresOf = ({ progress, counts }: LearningModule, statistics: ModuleStatistics = {}) => ({
  percent: Math.round(Number(statistics[progress]) || 0),
  certified: Number(statistics[`qty_${counts}_certified`]) || 0,
  published: Number(statistics[`qty_${counts}_published`]) || 0,
})

/** Something that the learner has finished, whatever its kind. */
export interface CertificateEntry {
  /** Ids repeat from kind to kind. */
  key: string
  title: string
  images: ImageVariant[]
  date: string
  readCertificate: () => Promise<CertificateReply>
  /** Whose placeholder stands in for a missing picture. */
  placeholder: 'courses' | 'webinars'
}

/** Among equal dates the last kind comes first. */
const mergingOrder = ['group_trainings', 'live_classes', 'presential_events', 'webcasts']

/** The entries of all kinds that came, the newest first. */
export function certificatesOf(results: Results): CertificateEntry[] {
  return mergingOrder
    .flatMap((type) => {
      const { kind, results: names } = learningModules.find((row) => row.results?.type === type)!
      const { stem, readCertificate: read } = names!
      return (results[type] ?? []).map((entry): CertificateEntry => ({
        key: `${type}-${String(entry[`${stem}_id`])}`,
        title: String(entry[`${stem}_title`] ?? ''),
        images: (entry[`${stem}_images`] ?? []) as ImageVariant[],
        date: entry.result_date,
        readCertificate: () => read(entry[`${stem}_id`] as Id),
        placeholder: kind === 'courses' ? 'courses' : 'webinars',
      }))
    })
    .sort((one, other) => Date.parse(one.date) - Date.parse(other.date))
    .reverse()
}
