import type { EventKind, LiveClassRecord, WebcastRecord } from '@/api/events'
import { liveEventStatuses, resultStatuses } from '@/api/status_codes'
import type { AnyEventRecord } from '@/content/events/event_kinds'

/** Whether the page of an event asks the user for a review. `areReviewsEnabled` is a setting of the company. */
export function shouldAskForReview(
  kind: EventKind,
  event: AnyEventRecord,
  { areReviewsEnabled, isMobile }: { areReviewsEnabled: boolean; isMobile: boolean },
) {
  switch (kind) {
    case 'presentials':
      return false
    case 'webinars': {
      const { starred, status, webcast_user_result_status: result } = event as WebcastRecord
      const hasPassed = status === liveEventStatuses.ended && result === resultStatuses.passed
      return areReviewsEnabled && hasPassed && !starred
    }
    case 'live_classes': {
      const { live_class_user_result_status: result } = event as LiveClassRecord
      // Phones ignore the setting.
      return result === resultStatuses.passed && (areReviewsEnabled || isMobile)
    }
  }
}
