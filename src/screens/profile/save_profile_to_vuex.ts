import type { UserProfileRecord } from '@/api/profile'
import { dispatch } from '@/core/state'

/**
 * Saves the user's profile in the store. The header of the profile page and the dialog that closes
 * the account read it there.
 */
export const saveProfileToVuex = ({
  email,
  full_name,
  user_data,
}: Pick<UserProfileRecord, 'email' | 'full_name' | 'user_data'>) =>
  dispatch('user/SET_USER_DATA', [user_data.addresses ?? [], user_data.birthday ?? '', email, full_name])
