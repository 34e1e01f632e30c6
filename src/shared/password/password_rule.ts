import type { MessageKey } from '@/texts'

interface PasswordRule {
  isValid: (password: string) => boolean
  /** What the rule asks for, ready for `t(hint.key, hint.values)`. */
  hint: { key: MessageKey; values?: Record<string, string> }
}

const strong: PasswordRule = {
  isValid: (password) => medium.isValid(password) && /[!@#$%^&*]/.test(password),
  hint: {
    key: 'your_password_must_contain_at_least_characters_uppercase_letters_lowercase_letters_numbers_and_symbols',
    values: { symbols: '(! @ # $% ˆ)' },
  },
}

const medium: PasswordRule = {
  isValid: (password) => basic.isValid(password) && [/[a-z]/, /[A-Z]/, /[0-9]/].every((kind) => kind.test(password)),
  hint: { key: 'your_password_must_contain_at_least_characters_uppercase_letters_lowercase_letters_numbers' },
}

const basic: PasswordRule = {
  isValid: (password) => password.length >= 6,
  hint: { key: 'your_password_must_contain_at_least_characters' },
}

/** The tenant's demands on a new password; any level but "strong" and "medium" asks for the length alone. */
export const passwordRule = (level: string | undefined) => (level === 'strong' ? strong : level === 'medium' ? medium : basic)
