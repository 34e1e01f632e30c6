import type { RegistrationSettings } from '@/api/records'

/** What the platform demands of a new password. */
export function isAcceptable(password: string, { password_strong_level: level }: RegistrationSettings) {
  const demands = [/^.{6,}$/s, ...(level === 'medium' || level === 'strong' ? [/[a-z]/, /[A-Z]/, /\d/] : []), ...(level === 'strong' ? [/[!@#$%^&*]/] : [])]
  return demands.every((demand) => demand.test(password))
}
