import type { PresentialEventRecord } from '@/api/events'
import { classStatuses } from '@/api/status_codes'
import { type EventRegistrationState, lateRegistrationMinutes } from '@/content/events/event_registration'
import type { EventPageData } from '../event_page_data'
import { getButtonBeforeStart } from './common_event_rules'
import type { EventBannerButton } from './event_rules'

// The button in the banner of a face-to-face class. If the class has several sessions, only the first one counts.

export function getFaceToFaceClassBannerButtons({
  event,
  registration,
  now,
}: EventPageData<'presentials'>): EventBannerButton[] {
  const { isRegistered, result, minutesToStart, startsToday } = registration
  const hasNoDate = Number.isNaN(minutesToStart)
  if (result || hasNoDate) return []

  const status = Number(event.status)
  const hasStarted = minutesToStart < 0
  if (!hasStarted) {
    const isCancelled = status === classStatuses.cancelled
    return [isCancelled ? statusLabels[classStatuses.cancelled] : getButtonBeforeStart(registration)]
  }
  const isRegistrationOpen = startsToday && minutesToStart >= -lateRegistrationMinutes
  if (isRegistrationOpen) return [getButtonAfterStart(status, registration)]
  return isRegistered ? [getLabelAfterRegistration(event, now)] : []
}

/**
 * Returns the button for the first minutes of a class. Users can still register or withdraw, but the button shows the
 * status of the class.
 */
function getButtonAfterStart(
  status: number,
  { isRegistered, isFull, isInvitedOnly }: EventRegistrationState,
): EventBannerButton {
  if (isFull && !isRegistered) return { label: 'no_vacancy', color: 'negative' }
  const { label, color } = findLabel(statusLabelsAfterStart, status)
  const opens = isInvitedOnly ? undefined : 'registration'
  if (isRegistered) return { label, color, opens }
  return { label: status === classStatuses.inProgress ? 'subscribe' : 'transmission_finished', color, opens }
}

/** Returns the label for registered users when it is too late to register or withdraw. */
function getLabelAfterRegistration({ status, event_dates }: PresentialEventRecord, now: Date) {
  const isFirstSessionRunning = new Date(event_dates?.[0]?.hr_end ?? 0) > now
  if (Number(status) === classStatuses.intermission && isFirstSessionRunning)
    return statusLabels[classStatuses.inProgress]
  return findLabel(statusLabels, Number(status))
}

// --- Labels for the status of a class ---

type ClassStatus = (typeof classStatuses)[keyof typeof classStatuses]
type StatusLabels = Record<ClassStatus, EventBannerButton>

const statusLabels: StatusLabels = {
  [classStatuses.preScheduled]: { label: 'pre_scheduled', color: 'grey-6' },
  [classStatuses.scheduled]: { label: 'scheduled', color: 'grey-6' },
  [classStatuses.inProgress]: { label: 'in_progress', color: 'positive' },
  [classStatuses.intermission]: { label: 'intermission', color: 'warning' },
  [classStatuses.awaitingResults]: { label: 'awaiting_results', color: 'info' },
  [classStatuses.rejected]: { label: 'reproved', color: 'negative' },
  [classStatuses.cancelled]: { label: 'canceled', color: 'negative' },
  [classStatuses.finished]: { label: 'finished', color: 'positive' },
  [classStatuses.template]: { label: 'model', color: 'grey-6' },
}

/** The labels for the first minutes of a class. */
const statusLabelsAfterStart: StatusLabels = {
  ...statusLabels,
  // The host may have forgotten to start the class.
  [classStatuses.scheduled]: statusLabels[classStatuses.inProgress],
  [classStatuses.preScheduled]: { label: 'pre_scheduled', color: 'negative' },
  [classStatuses.finished]: { label: 'finished', color: 'negative' },
  [classStatuses.template]: { label: 'model', color: 'negative' },
}

/** The server may also send a status that isn't in the table. */
const findLabel = (labels: StatusLabels, status: number) =>
  (labels as Partial<Record<number, EventBannerButton>>)[status] ?? labels[classStatuses.preScheduled]
