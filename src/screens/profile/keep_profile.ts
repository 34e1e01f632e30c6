import type { ProfileRecord } from '@/api/profile'
import { dispatch } from '@/core/state'

/** For the cover, and for the closing of the account, which asks for the name. */
export const keepProfile = ({ email, full_name, user_data }: Pick<ProfileRecord, 'email' | 'full_name' | 'user_data'>) =>
  dispatch('user/SET_USER_DATA', [user_data?.addresses ?? [], user_data?.birthday ?? '', email, full_name])
