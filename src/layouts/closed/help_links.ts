import type { MessageKey } from '@/texts'
import type { RouteName } from '@/core/router'

export const helpLinks: { name: MessageKey; to: RouteName }[] = [
  { name: 'frequently_asked_questions', to: 'faq' },
  { name: 'support', to: 'support' },
  { name: 'privacy_policy', to: 'privacy_policy' },
  { name: 'terms_and_conditions', to: 'terms_and_conditions' },
  { name: 'about', to: 'about' },
]
