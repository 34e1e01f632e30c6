import { sendPasswordResetEmail } from '@/api/account_recovery'
import { t } from '@/texts'
import { attempt } from '@/core/attempt'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { showNotification } from '@/core/notify'
import { getDisplayedLanguageId } from '@/session/language'

/** Tells the user to read the e-mail. The server may leave out the address to which it has sent the e-mail. */
function showConfirmation(emailAddress: string | null | undefined) {
  const instructions = t('check_your_email_for_password_recovery_instructions')
  const message = emailAddress ? `${t('an_email_has_been_sent_to')} ${emailAddress}. ${instructions}` : instructions
  showNotification('positive', message, { progress: true })
}

/** Sends an email with a link to reset the password, and shows a notification. Returns whether the email was sent. */
export const requestPasswordResetEmail = (username: string, redirectUrl?: string) =>
  withLoadingOverlay(() =>
    attempt(async () => {
      const { email } = await sendPasswordResetEmail({
        // Phone keyboards add a space after a suggested word.
        user_email: username.trim(),
        language: getDisplayedLanguageId(),
        redirect_to: redirectUrl || undefined,
      })
      showConfirmation(email)
    }, 'the_informed_user_could_not_be_found_please_check_the_data_provided'),
  )
