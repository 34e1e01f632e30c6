import { $http, form } from '@/core/http'

/** The learner's points alone. */
export const readScore = async () => (await $http.get<{ score: number }>('/zandrel_profile/my_profile/user_score/')).data.score

export interface UserStatistics {
  score: number
  [field: string]: unknown
}

export const readStatistics = async () => (await $http.get<UserStatistics>('/zandrel_profile/my_profile/user_statistics/')).data

export const changePassword = (passwords: { current_password: string; new_password: string; confirm_password: string }) =>
  $http.post('/zandrel_profile/my_profile/change_user_password/', form(passwords))
