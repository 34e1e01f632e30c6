import { t } from '@/texts'
import { $dateUtil } from '@/core/helpers/dates'

/** Says whether and why a part of a learning trail is locked, such as a course. */
export interface LearningTrailContentLock {
  /** Whether the user has to finish another part first. */
  is_hierarchy_blocked?: boolean
  /** Title of the part that the user has to finish first. */
  parent_title?: string | null
  availability_date_block?: boolean
  availability_date?: string | null
}

/** How the user is enrolled in a learning trail. */
export interface LearningTrailEnrolment {
  is_mandatory?: boolean
  is_self_subscribed?: boolean
  is_subscribed?: boolean
}

/**
 * Whether the user has to enrol in a learning trail before opening its content.
 * `hasSelfEnrolment`: whether users of the company can enrol themselves.
 */
export const needsTrailEnrolment = (trail: LearningTrailEnrolment, hasSelfEnrolment: boolean) =>
  hasSelfEnrolment && !trail.is_mandatory && !trail.is_self_subscribed && !trail.is_subscribed

/** Returns why a part of a learning trail is locked, as a text for the user. Returns `undefined` if it isn't locked. */
export function getTrailContentLockReason(
  trail: LearningTrailEnrolment,
  content: LearningTrailContentLock,
  hasSelfEnrolment: boolean,
) {
  if (needsTrailEnrolment(trail, hasSelfEnrolment)) return t('you_need_to_enroll_before_starting_this_content')
  if (content.is_hierarchy_blocked)
    return `${t('you_need_to_finish_the_content')} ${content.parent_title ?? ''} ${t('before_starting_this')}`
  if (content.availability_date_block)
    return `${t('this_content_will_be_available_on')} ${$dateUtil.fDateNoTimezone(content.availability_date)}`
  return undefined
}
