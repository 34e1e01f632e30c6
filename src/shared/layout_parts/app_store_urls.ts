import { parseUrl } from '@/core/helpers/parse_url'
import { isNativeApp } from '@/core/native_app'
import { settings } from '@/core/settings'

/** The URL of the company's app in Apple's App Store. */
export const appStoreUrl = settings.appleStore

// The URL in the settings may lack the app's id, so add the id from the setting `appPackage`.
const googlePlayPage = parseUrl(settings.googleStore)
if (settings.appPackage) googlePlayPage?.searchParams.set('id', settings.appPackage)
/**
 * The URL of the company's app on Google Play. In the native app, a `market:` URL opens the Google
 * Play app instead of the website.
 */
export const googlePlayUrl =
  isNativeApp && settings.appPackage ? `market://details?id=${settings.appPackage}` : (googlePlayPage?.href ?? '')
