import type { ActivityRecord } from '@/api/activities'
import type { TextKey } from '@/texts'
import type { EventPageData } from '../event_page_data'
import { getFaceToFaceClassBannerButtons } from './face_to_face_class_buttons'
import { getFaceToFaceClassActivityState, getFaceToFaceClassEvaluationState } from './face_to_face_class_rules'
import { getLiveClassActivityState, getLiveClassBannerButtons, getLiveClassEvaluationState } from './live_class_rules'
import { getWebinarActivityState, getWebinarBannerButtons, getWebinarEvaluationState } from './webinar_rules'

// Which buttons the banner of an event has, and which activities and evaluations the user can open.
// The rules are in one file for each kind of event. Face-to-face classes have a second one for their buttons.

/** A button in the banner of an event. The button for the certificate isn't included. */
export interface EventBannerButton {
  label: TextKey
  color: string
  /**
   * What a click opens: the broadcast, or the dialog to register or withdraw. A button that opens nothing is only a
   * label with the status of the event.
   */
  opens?: 'registration' | 'broadcast'
  disabled?: boolean
}

export interface EventActivityState {
  /** What a click on the card does. Without a value, the activity is locked. */
  clickAction?: 'open' | 'open external site' | 'register'
  /** Whether the card looks locked, although the user can click it. */
  isDimmed?: boolean
  statusIcon?: { name: string; color: string }
  lockReason?: string
}

export interface EventEvaluationState {
  canOpen: boolean
  /** Whether the card looks locked, although the user can open it. */
  isDimmed: boolean
  showsLockReason: boolean
}

export function getEventBannerButtons(pageData: EventPageData): EventBannerButton[] {
  switch (pageData.kind) {
    case 'presentials':
      return getFaceToFaceClassBannerButtons(pageData)
    case 'webinars':
      return getWebinarBannerButtons(pageData)
    case 'live_classes':
      return getLiveClassBannerButtons(pageData)
  }
}

export function getEventActivityState(activity: ActivityRecord, pageData: EventPageData): EventActivityState {
  switch (pageData.kind) {
    case 'presentials':
      return getFaceToFaceClassActivityState(activity, pageData)
    case 'webinars':
      return getWebinarActivityState(activity, pageData)
    case 'live_classes':
      return getLiveClassActivityState(activity, pageData)
  }
}

export function getEventEvaluationState(evaluation: ActivityRecord, pageData: EventPageData): EventEvaluationState {
  switch (pageData.kind) {
    case 'presentials':
      return getFaceToFaceClassEvaluationState(evaluation, pageData)
    case 'webinars':
      return getWebinarEvaluationState(evaluation, pageData)
    case 'live_classes':
      return getLiveClassEvaluationState(evaluation, pageData)
  }
}
