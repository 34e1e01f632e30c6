import { getProgressReports, type PendingProgressReport } from './pending_progress_reports'

/**
 * Adds the user's latest progress to a list of activities or episodes. The server may not have saved this progress when
 * it sent the list. `requestedAt` is the value of `performance.now()` before the request.
 */
export function addPendingProgress<T extends object>(
  list: T[],
  getItemKey: (item: T) => string,
  requestedAt: number,
): T[] {
  const wasAcceptedBeforeRequest = ({ acceptedAt }: PendingProgressReport) =>
    acceptedAt !== undefined && acceptedAt <= requestedAt
  const missingReports = getProgressReports().filter((report) => !wasAcceptedBeforeRequest(report))
  return list.map((item) => {
    const itemKey = getItemKey(item)
    const newItem = { ...item }
    for (const report of missingReports) {
      if (report.itemKey === itemKey) Object.assign(newItem, report.changedFields)
    }
    return newItem
  })
}
