import type { RouteName } from '@/core/router'
import { getter } from '@/core/state'

/** Partners whose users register on a separate page, by the partner's slug. */
const partnerRoutes: Record<string, RouteName> = {
  academiazestrel: 'register-zestrel',
  academiaquinlock: 'register-quinlock',
}
/** Partners whose users don't register on the general page. "ovrixwebinar" has no registration page in this app. */
const partnersWithOwnSignUp = [...Object.keys(partnerRoutes), 'ovrixwebinar']

/** Whether visitors can register on the general page. */
function hasGeneralSignUp(activePartners: string[]) {
  if (getter('params/login_user_pre_register')) return true
  const hasPartnerWithOwnSignUp = activePartners.some((slug) => partnersWithOwnSignUp.includes(slug))
  return getter('params/login_user_register') && !hasPartnerWithOwnSignUp
}

/** Returns the routes of the pages where visitors can register: the general page, the pages of partners, or both. */
export function getSignUpRouteNames(): RouteName[] {
  const activePartners = (getter('params/oauth2') ?? []).filter(({ is_active }) => is_active).map(({ slug }) => slug)
  const routeNames: RouteName[] = hasGeneralSignUp(activePartners) ? ['register'] : []
  for (const [slug, routeName] of Object.entries(partnerRoutes)) {
    if (activePartners.includes(slug)) routeNames.push(routeName)
  }
  return routeNames
}
