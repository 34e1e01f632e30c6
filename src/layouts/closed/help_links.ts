import type { TextKey } from '@/texts'
import type { RouteName } from '@/core/router'

/** The links in the "Help" section of the footer and of the user menu on phones. */
export const helpLinks: { label: TextKey; route: RouteName }[] = [
  { label: 'frequently_asked_questions', route: 'faq' },
  { label: 'support', route: 'support' },
  { label: 'privacy_policy', route: 'privacy_policy' },
  { label: 'terms_and_conditions', route: 'terms_and_conditions' },
  { label: 'about', route: 'about' },
]
