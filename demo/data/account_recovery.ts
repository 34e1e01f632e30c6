import { languageIds } from './platform'

/** Mobile phone numbers by username. Users without a number can't receive a code by SMS. */
export const phoneNumbersByUsername: Record<string, string> = { ana: '11987651234' }

/**
 * People who have an account on the partner platform, but not here yet. They can request one on the
 * page "First access".
 */
export const partnerFullNamesByUsername: Record<string, string> = { carla: 'Carla Mendes' }

/** The text of the e-mail with a password link, by language id. */
export const passwordResetEmailsByLanguageId: Record<number, string> = {
  [languageIds.portuguese]: 'Crie uma nova senha com este link:',
  [languageIds.english]: 'Create a new password with this link:',
  [languageIds.spanish]: 'Cree una contraseña nueva con este enlace:',
  [languageIds.french]: 'Créez un nouveau mot de passe avec ce lien :',
}

export const createSmsCodeMessage = (code: string) => `Corvessa: ${code}`
