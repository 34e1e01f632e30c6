import { t } from '@/texts'

/** As far as a form can tell: somebody at a host with a dot. */
export const isEmail = (text: string) => /^[^\s@]+@[^\s@]+\.[^\s@.]+$/.test(text.trim())

/** Nothing is wrong with an empty one: whether it may be missing is another question. */
export const emailFault = (text: string | null) => Boolean(text?.trim()) && !isEmail(text!) && t('invalid_email')
