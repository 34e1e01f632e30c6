import { type TextKey, t } from '@/texts'
import { showNotification } from '@/core/notify'
import type { ValidationError } from '@/shared/form/use_form_validation'
import { getPasswordRule } from '@/shared/password/password_rule'

// Rules that the registration form and the form for visitors with a registration number share.

/** Returns the text key of the hint below the password field. */
export function getPasswordHintTextKey(requiredStrength: string | undefined): TextKey {
  if (requiredStrength === 'strong') return 'helper_password_strong'
  return requiredStrength === 'medium' ? 'helper_password_medium' : 'helper_password_low'
}

/** Validates a new password. If the password is too weak, the error is the hint with the rules. */
export function getPasswordError(password: string, requiredStrength: string | undefined): ValidationError {
  if (getPasswordRule(requiredStrength).isValid(password)) return undefined
  return t(getPasswordHintTextKey(requiredStrength))
}

/** Validates a field in which the visitor repeats their e-mail address or password. */
export function getRepetitionError(repeatedValue: string, originalValue: string): ValidationError {
  if (repeatedValue === originalValue) return undefined
  // `true` stands for an empty field.
  return repeatedValue ? t('not_the_same_as_before') : true
}

export const showMissingFieldsError = () =>
  showNotification('negative', t('make_sure_that_all_fields_are_filled_in'), {
    icon: 'fal fa-exclamation-triangle',
    position: 'top',
  })
