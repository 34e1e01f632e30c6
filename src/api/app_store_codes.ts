import { $http } from '@/core/http'

/** Returns the user's codes, oldest first. With a code, the user can download the company's app from the App Store. */
export const readAppStoreCodes = () => $http.list<{ code: string }>('/admin_import/codes_app/list_user_code/')

/** Returns how many App Store codes are not assigned to a user yet. */
export async function readAvailableAppStoreCodeCount() {
  const { data } = await $http.get<{ not_used: number }>('/admin_import/codes_app/qty_code/')
  return data.not_used
}

/** Assigns an unused App Store code to the user. */
export const assignAppStoreCode = () => $http.post('/admin_import/apple_code/', {})
