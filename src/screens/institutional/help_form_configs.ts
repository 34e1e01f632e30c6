import type { RouteLocationRaw } from 'vue-router'
import type { Id } from '@/api/records'
import type { RouteName } from '@/core/router'
import { getter } from '@/core/state'
import { getStartRouteForVisitors } from '@/session/landing_page'
import { loadTenantConfiguration } from '@/session/tenant_configuration'

interface HelpFormConfig {
  /**
   * Whether the form is for visitors, who enter their name and e-mail address. The data of
   * signed-in users is already known.
   */
  isForVisitors?: true
  /**
   * Returns the language for the list of subjects. Without this function, the form has a fixed
   * subject and doesn't show it.
   */
  getTopicLanguage?: () => Promise<Id | undefined>
  hasImageUpload?: true
  /** Returns the route to open after the message has been sent. */
  getNextRoute: () => RouteLocationRaw
}

const getHomeRoute = () => ({ name: 'home' as const })

/** The configuration of the help form for each page, by route name. */
const helpFormConfigs = {
  support: {
    getTopicLanguage: async () => getter('common/id_user_language_selected'),
    hasImageUpload: true,
    getNextRoute: getHomeRoute,
  },
  login_support: {
    isForVisitors: true,
    async getTopicLanguage() {
      await loadTenantConfiguration()
      return getter('params/login_default_language_id')
    },
    getNextRoute: getStartRouteForVisitors,
  },
  'contact-us': { getNextRoute: getHomeRoute },
} satisfies Partial<Record<RouteName, HelpFormConfig>>

/** The routes of the pages with a help form. */
export type HelpPageRouteName = keyof typeof helpFormConfigs

export const getHelpFormConfig = (page: HelpPageRouteName): HelpFormConfig => helpFormConfigs[page]
