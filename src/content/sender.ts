import { LocalStorage } from 'quasar'
import { shallowReactive } from 'vue'
import { type Delivery, deliver } from '@/api/delivery'
import { $eventBus } from '@/core/event_bus'
import { refusal } from '@/core/http'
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
  isUnderWay?: boolean
  takenAt?: number
}

const retryPause = 15_000

/** By name; each name begins with the learner's, since nobody may report for another one. */
const reports = new Map<string, Kept>()
/** Names of those that have failed so far. */
const failed = shallowReactive(new Set<string>())

const ownNames = () => `report/${getter('common/id')}/`
const nameOf = ({ about, isFinished }: Pick<Report, 'about' | 'isFinished'>) => `${ownNames()}${about}${isFinished ? '/finished' : ''}`
const isSignedIn = () => Boolean(getter('common/access_token') && getter('common/id'))

function storeOnDevice(name: string, report: Report) {
  try {
    LocalStorage.set(name, report)
  } catch (error) {
    logFailure(error)
  }
}

/** The signed-in learner's reports, with those that a closed tab has left on the device. */
function ownReports() {
  if (!isSignedIn()) return []
  for (const name of LocalStorage.getAllKeys()) {
    if (name.startsWith(ownNames()) && !reports.has(name)) reports.set(name, LocalStorage.getItem<Report>(name)!)
  }
  return [...reports].filter(([name]) => name.startsWith(ownNames()))
}

/** A refusal that will be the same next time. A token can be renewed, and a busy server asked later. */
const isForGood = (status = 0) => status >= 400 && status < 500 && ![401, 408, 429].includes(status)

async function attempt(name: string, report: Kept) {
  const isCurrent = () => reports.get(name) === report
  const isOwn = () => isSignedIn() && name.startsWith(ownNames())
  report.isUnderWay = true
  try {
    const answer = await deliver(report.delivery)
    report.takenAt = performance.now()
    if (isCurrent()) forget(name, report)
    if (report.isFinished && isOwn()) $eventBus.emit('getActivities', [])
    // Of most reports the server answers nothing.
    return answer || {}
  } catch (error) {
    logFailure(error)
    const status = refusal(error)?.status
    if (isCurrent()) {
      failed.add(name)
      // After a sign-out that was the last try; a session that had run out will be followed by another one.
      if (isForGood(status) || (!isOwn() && status !== 401)) {
        reports.delete(name)
        forget(name, report)
      }
    }
    if (isForGood(status) && isOwn()) $eventBus.emit('getActivities', [])
    else tryLater()
    return undefined
  } finally {
    report.isUnderWay = false
  }
}

function forget(name: string, { isFinished }: Report) {
  failed.delete(name)
  if (isFinished) LocalStorage.remove(name)
}

let timer: ReturnType<typeof setTimeout> | undefined

function tryLater() {
  clearTimeout(timer)
  timer = setTimeout(sendKept, retryPause)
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
  if (report.isFinished) storeOnDevice(name, report)
  return attempt(name, kept)
}

/** Tries all at once that the server hasn't taken. */
export function sendKept() {
  for (const [name, report] of ownReports()) if (!report.isUnderWay && !report.takenAt) void attempt(name, report)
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

window.addEventListener('online', sendKept)
// A closed tab, or an app that the phone puts away, gives no other sign.
document.addEventListener('visibilitychange', () => { if (document.visibilityState === 'hidden') sendKept() })
$eventBus.on('sessionEnds', sendKept)
