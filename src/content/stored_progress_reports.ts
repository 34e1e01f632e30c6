import { LocalStorage } from 'quasar'
import type { QueuedRequest } from '@/api/queued_request'
import { saveLocally } from '@/core/save_locally'
import type { PendingProgressReport } from './pending_progress_reports'

// Reads and writes progress reports in the local storage, which all tabs of the browser share.

/** Don't rename these fields. The local storage may contain reports from an older version of the app. */
interface StoredProgressReport {
  /** `itemKey` of the report. */
  about: string
  /** `request` of the report. */
  delivery: QueuedRequest
  /** `changedFields` of the report. */
  change: Record<string, unknown>
  isFinished: boolean
  /**
   * When a tab has sent the running request. `undefined` if there is none.
   * Other tabs compare this time with theirs, so it is `Date.now()`.
   */
  sentAt?: number
}

/** Returns whether the report was saved. */
export function storeProgressReport(
  { key, itemKey, request, changedFields, isFinished }: PendingProgressReport,
  sentAt?: number,
): boolean {
  const storedReport: StoredProgressReport = {
    about: itemKey,
    delivery: request,
    change: changedFields,
    isFinished,
    sentAt,
  }
  saveLocally(key, storedReport)
  // Some browsers don't save the report, but throw no error.
  return LocalStorage.hasItem(key)
}

/** Returns all reports whose key starts with `keyPrefix`. */
export function readStoredProgressReports(keyPrefix: string): PendingProgressReport[] {
  const reports: PendingProgressReport[] = []
  for (const key of LocalStorage.getAllKeys()) {
    const storedReport = key.startsWith(keyPrefix) && LocalStorage.getItem<StoredProgressReport>(key)
    if (!storedReport) continue
    reports.push({
      key,
      itemKey: storedReport.about,
      request: storedReport.delivery,
      changedFields: storedReport.change,
      isFinished: storedReport.isFinished,
      status: 'waiting',
      isStored: true,
    })
  }
  return reports
}

/** Returns when a tab has sent the running request for a report, or `undefined` if there is none. */
export const readSentAt = (key: string) => LocalStorage.getItem<StoredProgressReport>(key)?.sentAt

export const isProgressReportStored = (key: string) => LocalStorage.hasItem(key)
export const removeStoredProgressReport = (key: string) => LocalStorage.remove(key)
