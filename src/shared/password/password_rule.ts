import type { TextKey } from '@/texts'

interface PasswordRule {
  isValid: (password: string) => boolean
  /** The text key and values of the text that explains the rule to the user: `t(hint.key, hint.values)`. */
  hint: { key: TextKey; values?: Record<string, string> }
}

const strongRule: PasswordRule = {
  isValid: (password) => mediumRule.isValid(password) && /[!@#$%^&*]/.test(password),
  hint: {
    key: 'your_password_must_contain_at_least_characters_uppercase_letters_lowercase_letters_numbers_and_symbols',
    // The text only names some of the accepted symbols.
    values: { symbols: '(! @ # $% ˆ)' },
  },
}

const mediumRule: PasswordRule = {
  isValid: (password) =>
    basicRule.isValid(password) && [/[a-z]/, /[A-Z]/, /[0-9]/].every((characters) => characters.test(password)),
  hint: { key: 'your_password_must_contain_at_least_characters_uppercase_letters_lowercase_letters_numbers' },
}

const basicRule: PasswordRule = {
  isValid: (password) => password.length >= 6,
  hint: { key: 'your_password_must_contain_at_least_characters' },
}

/** Returns the rule for new passwords, which depends on the company's settings. */
export function getPasswordRule(strengthLevel: string | undefined): PasswordRule {
  if (strengthLevel === 'strong') return strongRule
  return strengthLevel === 'medium' ? mediumRule : basicRule
}
