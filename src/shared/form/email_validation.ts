import { t } from '@/texts'

/** Whether the text looks like an email address: something before the "@", and a host name with a dot after it. */
export const isValidEmail = (text: string) => /^[^\s@]+@[^\s@]+\.[^\s@.]+$/.test(text.trim())

/**
 * Returns an error message if the email address is invalid. An empty text is valid, because another
 * check finds empty required fields.
 */
export function getEmailError(text: string | null) {
  if (!text?.trim() || isValidEmail(text)) return undefined
  return t('invalid_email')
}
