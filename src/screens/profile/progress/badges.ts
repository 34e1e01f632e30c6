import type { BadgeRecord } from '@/api/progress'
import type { Id } from '@/api/records'
import { findPicture } from '@/content/pictures'

export interface Badge {
  id: Id
  title: string
  description: string
  image: string | undefined
  /** Empty as long as the learner hasn't earned it. */
  earned: string
}

/** With title and description in the learner's language, where the badge has them. */
export function badgeOf({ id, badge_images, badge_languages, earned_date, ...own }: BadgeRecord, language: Id): Badge {
  const { title, description } = badge_languages?.find((texts) => String(texts.language) === String(language)) ?? own
  return { id, title, description, image: findPicture(badge_images, '250x250'), earned: earned_date ?? '' }
}
