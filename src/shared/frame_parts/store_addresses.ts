import { isPhoneShell } from '@/core/phone'
import { settings } from '@/core/settings'

// Where the phone app is found.

export const appleStore = settings.appleStore

const page = settings.appPackage ? `${settings.googleStore}?id=${settings.appPackage}` : settings.googleStore
/** Inside the phone shell the store itself opens. */
export const googleStore = isPhoneShell ? `market://details?id=${settings.appPackage}` : page
