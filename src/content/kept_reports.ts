import { LocalStorage } from 'quasar'
import { shallowReactive } from 'vue'
import type { Delivery } from '@/api/delivery'
import { logFailure } from '@/core/reporting/log_failure'
import { getter } from '@/core/state'

// What learners have done, until the server has taken it. What is finished stands on the device too, for all tabs.

export interface Report {
  /** What it tells of, such as "module/12". A newer report takes the place of an older one. */
  about: string
  delivery: Delivery
  /** What the report makes of the entry in a list that is read before the server has taken it. */
  change: Record<string, unknown>
  /** Something is done: that must outlive the tab. Of positions only the newest counts, and only here. */
  isFinished: boolean
}

export interface KeptReport extends Report {
  /** When it last set out, in whichever tab; 0 once that has failed. */
  sentAt?: number
  takenAt?: number
  /** The device didn't take it. */
  isHereOnly?: boolean
}

/** By name; each name begins with the learner's, since nobody may report for another one. */
const reports = new Map<string, KeptReport>()
/** Names of those that have failed. */
const failed = shallowReactive(new Set<string>())

export const ownNames = () => `report/${getter('common/id')}/`
const nameOf = ({ about, isFinished }: Pick<Report, 'about' | 'isFinished'>) => `${ownNames()}${about}${isFinished ? '/finished' : ''}`
const isSignedIn = () => Boolean(getter('common/access_token') && getter('common/id'))
export const isOwn = (name: string) => isSignedIn() && name.startsWith(ownNames())

/** Otherwise a newer one has taken its place, or the learner has signed out. */
const isCurrent = (name: string, report: KeptReport) => reports.get(name) === report

// --- Writing ---

function storeOnDevice(name: string, report: KeptReport) {
  if (!report.isFinished) return
  try {
    LocalStorage.set(name, report)
  } catch (error) {
    logFailure(error)
  }
  // Some browsers refuse without a word.
  report.isHereOnly = !LocalStorage.hasItem(name)
}

/** Nothing is kept for a visitor. */
export function keep(report: Report): [name: string, report: KeptReport] | undefined {
  if (!isSignedIn()) return undefined
  const name = nameOf(report)
  const kept: KeptReport = { ...report }
  // What is finished has left its last position behind.
  if (report.isFinished) reports.delete(nameOf({ ...report, isFinished: false }))
  reports.delete(name)
  reports.set(name, kept)
  return [name, kept]
}

export function noteSent(name: string, report: KeptReport) {
  report.sentAt = Date.now()
  storeOnDevice(name, report)
}

export function noteTaken(name: string, report: KeptReport) {
  report.takenAt = performance.now()
  if (isCurrent(name, report)) release(name)
}

export function noteFailed(name: string, report: KeptReport, isForGood: boolean) {
  report.sentAt = 0
  if (!isCurrent(name, report)) return
  if (isForGood) return forget(name)
  failed.add(name)
  storeOnDevice(name, report)
}

// --- Forgetting ---

function release(name: string) {
  failed.delete(name)
  LocalStorage.remove(name)
}

function forget(name: string) {
  reports.delete(name)
  release(name)
}

/** All reports of the learner whose names these are. */
export const forgetAll = (names: string) => [...reports.keys(), ...LocalStorage.getAllKeys()].filter((name) => name.startsWith(names)).forEach(forget)

// --- Reading ---

/** The signed-in learner's reports. Of what is finished all tabs know: any may send it, or have left it behind. */
export function ownReports() {
  for (const name of LocalStorage.getAllKeys().filter(isOwn)) {
    const stored = LocalStorage.getItem<KeptReport>(name)!
    const known = reports.get(name)
    if (known && !known.takenAt) known.sentAt = stored.sentAt
    else reports.set(name, stored)
  }
  for (const [name, { isFinished, isHereOnly, takenAt }] of reports) {
    if (isOwn(name) && isFinished && !isHereOnly && !takenAt && !LocalStorage.hasItem(name)) forget(name)
  }
  return [...reports].filter(([name]) => isOwn(name))
}

/** Whether the server hasn't taken yet that this is finished, although it was told. */
export const isHeldUp = (about: string) => failed.has(nameOf({ about, isFinished: true }))

/** Reads a list as the learner left it: the server may answer before it has taken the last report. */
export async function readAsLeft<T extends object>(read: () => Promise<T[]>, aboutOf: (entry: T) => string): Promise<T[]> {
  const askedAt = performance.now()
  const list = await read()
  const late = ownReports().map(([, report]) => report).filter(({ takenAt }) => takenAt === undefined || takenAt > askedAt)
  return list.map((entry) => Object.assign({}, entry, ...late.filter(({ about }) => about === aboutOf(entry)).map(({ change }) => change)))
}
