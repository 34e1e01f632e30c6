import { settings } from '@/core/settings'

/** The first logo for which the server doesn't send its own empty picture. */
export const pickLogo = (...logos: (string | undefined)[]) => logos.find((logo) => logo !== settings.emptyPicture) ?? ''
