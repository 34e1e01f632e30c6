import { LocalStorage } from 'quasar'
import { shallowReactive } from 'vue'
import { type Delivery, deliver } from '@/api/delivery'
import { $eventBus } from '@/core/event_bus'
import { refusal } from '@/core/http'
import { notify } from '@/core/notify'
import { logFailure } from '@/core/reporting/log_failure'
import { getter } from '@/core/state'

// What learners do is told to the server from here, and kept until the server has taken it: through a lost line,
// a failing server and, when something was finished, a closed tab.

export interface Report {
  /** What it tells of, such as "module/12". A newer report takes the place of an older one. */
  about: string
  delivery: Delivery
  /** What the report makes of the entry in a list that is read before the server has taken it. */
  change: Record<string, unknown>
  /** Something is done: that must outlive the tab. Of positions only the newest counts, and only here. */
  isFinished: boolean
}

interface Kept extends Report {
  /** When it last set out, in whichever tab; 0 once that has failed. */
  sentAt?: number
  takenAt?: number
  /** The device didn't take it. */
  isHereOnly?: boolean
}

const retryPause = 15_000
/** So long a report is left to the tab that has sent it: that one may be closed. */
const headStart = 10_000

/** By name; each name begins with the learner's, since nobody may report for another one. */
const reports = new Map<string, Kept>()
/** Those that this tab waits for. */
const underWay = new Set<Report>()
/** Names of those that have failed so far. */
const failed = shallowReactive(new Set<string>())

const ownNames = () => `report/${getter('common/id')}/`
const nameOf = ({ about, isFinished }: Pick<Report, 'about' | 'isFinished'>) => `${ownNames()}${about}${isFinished ? '/finished' : ''}`
const isSignedIn = () => Boolean(getter('common/access_token') && getter('common/id'))
const isOwn = (name: string) => isSignedIn() && name.startsWith(ownNames())

function storeOnDevice(name: string, report: Kept) {
  if (!report.isFinished) return
  try {
    LocalStorage.set(name, report)
  } catch (error) {
    logFailure(error)
  }
  // Some browsers refuse without a word.
  report.isHereOnly = !LocalStorage.hasItem(name)
}

function release(name: string) {
  failed.delete(name)
  LocalStorage.remove(name)
}

function forget(name: string) {
  reports.delete(name)
  release(name)
}

/** The signed-in learner's reports. Of what is finished all tabs know: any may send it, or have left it behind. */
function ownReports() {
  for (const name of LocalStorage.getAllKeys().filter(isOwn)) {
    const stored = LocalStorage.getItem<Kept>(name)!
    const known = reports.get(name)
    if (known && !known.takenAt) known.sentAt = stored.sentAt
    else reports.set(name, stored)
  }
  for (const [name, { isFinished, isHereOnly, takenAt }] of reports) {
    if (isOwn(name) && isFinished && !isHereOnly && !takenAt && !LocalStorage.hasItem(name)) forget(name)
  }
  return [...reports].filter(([name]) => isOwn(name))
}

/** A refusal that will be the same next time. A token can be renewed, and a busy server asked later. */
export const isForGood = (status = 0) => status >= 400 && status < 500 && ![401, 408, 429].includes(status)
const isTaken = (status: number) => status >= 200 && status < 300

/**
 * Asks until the server has taken it, or refuses it for good: when an event begins or ends, all learners ask in the same
 * second. `ask` gives the answer's status, or 0 where none came.
 */
export async function untilTaken(ask: () => Promise<number>, isWanted: () => boolean) {
  let status = 0
  while (isWanted()) {
    status = await ask()
    if (isTaken(status) || isForGood(status)) break
    await new Promise((resolve) => setTimeout(resolve, retryPause))
  }
  return status
}

async function attempt(name: string, report: Kept) {
  // Otherwise a newer one has taken its place, or the learner has signed out.
  const isCurrent = () => reports.get(name) === report
  underWay.add(report)
  report.sentAt = Date.now()
  storeOnDevice(name, report)
  try {
    const answer = await deliver(report.delivery)
    report.takenAt = performance.now()
    if (isCurrent()) release(name)
    if (report.isFinished && isOwn(name)) $eventBus.emit('getActivities', [])
    // Of most reports the server answers nothing.
    return answer || {}
  } catch (error) {
    logFailure(error)
    report.sentAt = 0
    const isRefused = isForGood(refusal(error)?.status)
    if (isCurrent() && isRefused) forget(name)
    else if (isCurrent()) {
      failed.add(name)
      storeOnDevice(name, report)
    }
    if (!isRefused) tryLater()
    else if (isOwn(name)) {
      $eventBus.emit('getActivities', [])
      if (report.isFinished) notify('negative', 'an_unexpected_error_has_occurred_try_again')
    }
    return undefined
  } finally {
    underWay.delete(report)
  }
}

let timer: ReturnType<typeof setTimeout> | undefined

function tryLater(pause = retryPause) {
  clearTimeout(timer)
  timer = setTimeout(sendKept, pause)
}

/** Sends a report. The answer tells how this first try went: nothing when the report has to wait. */
export async function send(report: Report) {
  if (!isSignedIn()) return undefined
  const name = nameOf(report)
  const kept: Kept = { ...report }
  // What is finished has left its last position behind.
  if (report.isFinished) reports.delete(nameOf({ ...report, isFinished: false }))
  reports.delete(name)
  reports.set(name, kept)
  return attempt(name, kept)
}

const waitingReports = () => ownReports().filter(([, report]) => !report.takenAt && !underWay.has(report))
const attemptAll = (waiting: [string, Kept][]) => Promise.all(waiting.map(([name, report]) => attempt(name, report)))

/** Tries all at once that the server hasn't taken. */
export async function sendKept() {
  const waiting = waitingReports()
  const isWithOtherTab = ([, { sentAt = 0 }]: [string, Kept]) => Math.abs(Date.now() - sentAt) < headStart
  if (waiting.some(isWithOtherTab)) tryLater(headStart)
  await attemptAll(waiting.filter((entry) => !isWithOtherTab(entry)))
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

/** The last try, of what other tabs have sent too: they may be closed. Those who report something at this same moment have it as well. */
function sendLast() {
  const own = ownNames()
  void attemptAll(waitingReports())
  queueMicrotask(() => [...reports.keys(), ...LocalStorage.getAllKeys()].filter((name) => name.startsWith(own)).forEach(forget))
}

window.addEventListener('online', sendKept)
// A closed tab, or an app that the phone puts away, gives no other sign.
document.addEventListener('visibilitychange', () => { if (document.visibilityState === 'hidden') void sendKept() })
$eventBus.on('signsOut', sendLast)
