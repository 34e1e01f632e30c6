import { languageIds } from './platform'

/** Mobile phones by user name; whoever lacks one can't get a code. */
export const phones: Record<string, string> = { ana: '11987651234' }

/** Who may ask for a first access: users of the partner platform that have no account here yet. */
export const partnerUsers: Record<string, string> = { carla: 'Carla Mendes' }

export const mailTexts: Record<number, string> = {
  [languageIds.portuguese]: 'Crie uma nova senha com este link:',
  [languageIds.english]: 'Create a new password with this link:',
  [languageIds.spanish]: 'Cree una contraseña nueva con este enlace:',
  [languageIds.french]: 'Créez un nouveau mot de passe avec ce lien :',
}

export const smsText = (code: string) => `Corvessa: ${code}`
