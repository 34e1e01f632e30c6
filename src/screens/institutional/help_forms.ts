import type { RouteLocationRaw } from 'vue-router'
import type { Id } from '@/api/records'
import type { RouteName } from '@/core/router'
import { getter } from '@/core/state'
import { loadConfiguration } from '@/session/configuration'
import { startPage } from '@/session/landing'

interface HelpForm {
  /** Visitors say who they are; a learner is known. */
  forVisitors?: true
  /** The language in which the firm's topics are offered as subjects. Missing where the page is the subject. */
  topicLanguage?: () => Promise<Id | undefined>
  takesPictures?: true
  afterwards: () => RouteLocationRaw
}

const home = () => ({ name: 'home' as const })

/** One form on three pages. */
export const helpForms = {
  support: { topicLanguage: async () => getter('common/id_user_language_selected'), takesPictures: true, afterwards: home },
  login_support: {
    forVisitors: true,
    async topicLanguage() {
      await loadConfiguration()
      return getter('params/login_default_language_id')
    },
    afterwards: startPage,
  },
  'contact-us': { afterwards: home },
} satisfies Partial<Record<RouteName, HelpForm>>

export const helpForm = (page: keyof typeof helpForms): HelpForm => helpForms[page]
