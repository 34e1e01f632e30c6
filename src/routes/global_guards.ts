import type { RouteLocationNormalized } from 'vue-router'
import { loadAllTranslations } from '@/texts'
import { getRouteLocation, router } from '@/core/router'
import { dispatch } from '@/core/state'
import { getHomeRouteName } from '@/session/landing_page'
import { loadIcons } from '@/shared/icons'
import { needsSignIn, redirectToSignIn, requireSignIn } from './guards'

// These guards run before every page. Those in guards.ts only run when the user enters a group of pages.

export function addGlobalGuards() {
  // These run before the guard of the group.
  router.beforeEach(replaceMissingHomePage)
  router.beforeEach(startLoadingTextsAndIcons)
  // These run after it, when the user may open the page. Only the redirects below can still cancel the navigation.
  router.beforeResolve(requireSignInWithinGroup)
  router.beforeResolve(redirectToLinkedMessage)
  router.beforeResolve(waitForTextsAndIcons)
}

/** Some companies have no home page. Then links to the home page, such as the logo, open the page that replaces it. */
function replaceMissingHomePage({ name, query }: RouteLocationNormalized) {
  if (name !== 'home') return true
  const homeRoute = getHomeRouteName()
  return homeRoute === 'home' ? true : getRouteLocation(homeRoute, { query })
}

/**
 * If the tab already shows a page of the same group, the group's guard `requireSignIn` doesn't run. But a link such as
 * "/news?token=…" has to sign the user in there, too. And after the end of the session, no other page of the group may open.
 */
function requireSignInWithinGroup(to: RouteLocationNormalized) {
  const isForSignedInUsers = to.matched[0]?.beforeEnter === requireSignIn
  return isForSignedInUsers && needsSignIn(to) ? redirectToSignIn(to) : true
}

/**
 * Links in e-mails open a message with `?message_id=…`. Redirects them to the user's inbox, which
 * opens the message.
 */
function redirectToLinkedMessage({ meta, query }: RouteLocationNormalized) {
  const isForSignedInUsers = meta.parent === 'closed'
  if (!query.message_id || !isForSignedInUsers) return true
  dispatch('notifications/SET_MESSAGE_ID', [parseInt(String(query.message_id), 10)])
  return { name: 'profile' as const, query: { tab: 'inbox' } }
}

// --- Texts and icons ---

// The sign-in page loads faster with few texts and icons. All other pages need the remaining ones.
const loadTextsAndIcons = () => Promise.all([loadAllTranslations(), loadIcons()])

/** Starts in parallel with the page's own chunk. `waitForTextsAndIcons` handles the errors. */
function startLoadingTextsAndIcons({ name }: RouteLocationNormalized) {
  if (name !== 'login') loadTextsAndIcons().catch(() => {})
}

async function waitForTextsAndIcons({ name }: RouteLocationNormalized) {
  if (name !== 'login') await loadTextsAndIcons()
}
