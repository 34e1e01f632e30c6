import { sendPasswordResetEmail } from '@/api/account_recovery'
import { currentLocale, t } from '@/texts'
import { attempt } from '@/core/attempt'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { showNotification } from '@/core/notify'
import { getter } from '@/core/state'

/** Sends an email with a link to reset the password, and shows a notification. Returns whether the email was sent. */
export const requestPasswordResetEmail = (username: string, redirectUrl?: string) =>
  withLoadingOverlay(async () => {
    const currentLanguage = getter('params/languages').find(({ code }) => code === currentLocale.value)
    const languageId = currentLanguage?.id ?? getter('params/login_default_language_id')
    return attempt(async () => {
      const { email } = await sendPasswordResetEmail({
        user_email: username,
        language: languageId,
        redirect_to: redirectUrl || undefined,
      })
      const instructions = t('check_your_email_for_password_recovery_instructions')
      showNotification(
        'positive',
        email ? `${t('an_email_has_been_sent_to')} ${email}. ${instructions}` : instructions,
        { progress: true },
      )
    }, 'the_informed_user_could_not_be_found_please_check_the_data_provided')
  })
