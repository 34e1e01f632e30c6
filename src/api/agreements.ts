import { $http, form } from '@/core/http'
import type { Id } from './records'

/** One language's form of a text that the firm has written. */
export interface LocalizedBody {
  language: Id
  body: string | null
}

export type InstitutionalText = 'about' | 'privacy' | 'terms' | 'cookies_policy'

export const readInstitutionalText = (name: InstitutionalText) => $http.list<LocalizedBody>(`/zandrel_login/${name}/`)

export const readTerms = () => readInstitutionalText('terms')

export const readCookiesPolicy = () => readInstitutionalText('cookies_policy')

/** Both give the time of the acceptance, which may come without one. */
export const acceptTerms = async () =>
  (await $http.post<{ date_hour_accept?: string }>('/register_user/user_accept_terms_and_conditions/', form({ accept: true }))).data.date_hour_accept ?? new Date().toISOString()

export const acceptCookiesPolicy = async () =>
  (await $http.post<{ accepted_date?: string }>('/register_user/user_accept_cookies_policy/', form({ accept: true }))).data.accepted_date ?? new Date().toISOString()
