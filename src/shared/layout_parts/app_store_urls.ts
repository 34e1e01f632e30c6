import { parseUrl } from '@/core/helpers/parse_url'
import { isNativeApp } from '@/core/native_app'
import { settings } from '@/core/settings'

/** The URL of the company's app in Apple's App Store. */
export const appStoreUrl = settings.appleStore

function getGooglePlayUrl() {
  const { googleStore, appPackage } = settings
  // In the native app, a `market:` URL opens the Google Play app instead of the website.
  if (isNativeApp && appPackage) return `market://details?id=${appPackage}`
  const page = parseUrl(googleStore)
  if (!page) return ''
  // The URL in the settings may lack the app's id.
  if (appPackage) page.searchParams.set('id', appPackage)
  return page.href
}

/** The URL of the company's app on Google Play, or an empty string. */
export const googlePlayUrl = getGooglePlayUrl()
