import { Platform } from 'quasar'

/** A phone or tablet, in a browser or in the phone shell. It can't change while the page lives. */
export const isMobile = Boolean(Platform.is.mobile)
