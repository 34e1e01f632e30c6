import { $http } from '@/core/http'

/** The learner's codes for the phone app, oldest first. */
export const readAppCodes = () => $http.list<{ code: string }>('/admin_import/codes_app/list_user_code/')

/** How many codes of the firm are still free. */
export const readFreeAppCodes = async () => (await $http.get<{ not_used: number }>('/admin_import/codes_app/qty_code/')).data.not_used

export const assignAppCode = () => $http.post('/admin_import/apple_code/', {})
