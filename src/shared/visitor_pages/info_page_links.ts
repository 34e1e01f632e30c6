import type { TextKey } from '@/texts'
import type { RouteName } from '@/core/router'

/**
 * The routes of information pages for visitors. Signed-in users see the same pages under route
 * names without the prefix "login_".
 */
export type InfoPageRouteName = Extract<RouteName, `login_${RouteName}`>

/** Links to information pages for visitors. */
export const infoPageLinks: { label: TextKey; name: InfoPageRouteName; icon: string }[] = [
  { label: 'about', name: 'login_about', icon: 'fal fa-exclamation-triangle' },
  { label: 'privacy_policy', name: 'login_privacy_policy', icon: 'fal fa-gavel' },
  { label: 'terms_and_conditions', name: 'login_terms_and_conditions', icon: 'fal fa-file-alt' },
  { label: 'help', name: 'login_support', icon: 'fal fa-question-square' },
]
