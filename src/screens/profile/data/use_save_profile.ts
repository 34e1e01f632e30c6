import { changeProfile, type UserProfileRecord, type UserProfileRequest } from '@/api/profile'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { notify } from '@/core/notify'
import { logError } from '@/core/reporting/log_error'
import { getCurrentUserId } from '@/core/state'
import { saveProfileToVuex } from '../save_profile_to_vuex'
import { type ProfileFormValues, toProfileRequest } from './profile_values'

type ChangedProfile = Awaited<ReturnType<typeof changeProfile>>

/** Updates the user's data in the store. Fields that are missing in the response have the values of the request. */
function updateStore(request: UserProfileRequest, response: ChangedProfile) {
  const { email, full_name } = { ...request, ...response }
  const { addresses, birthday } = { ...request.user_data, ...response.user_data }
  saveProfileToVuex({ email, full_name, user_data: { addresses, birthday } })
}

/**
 * Returns the profile with which the next request compares the form's values. The phone numbers stay as they were loaded.
 * Otherwise, if the user deletes the first of two mobile numbers, the second one would take its place in the list, and
 * the next request would delete it too.
 */
function updateLoadedProfile(
  loadedProfile: UserProfileRecord,
  { user_data: sentData }: UserProfileRequest,
  response: ChangedProfile,
): UserProfileRecord {
  const loadedData = loadedProfile.user_data
  return {
    ...loadedProfile,
    user_data: {
      ...loadedData,
      // The server gives a new address an id. The next request has to contain this id.
      addresses: response.user_data?.addresses ?? sentData.addresses,
      number_of_children: sentData.number_of_children ?? loadedData.number_of_children,
    },
  }
}

/** Returns a function that saves the values of the profile form, and tells the user whether they have been saved. */
export function useSaveProfile(profile: UserProfileRecord) {
  let loadedProfile = profile

  return async function saveProfile(values: ProfileFormValues) {
    // The user may sign out while the request is pending. Then the next user must not see its result.
    const userId = getCurrentUserId()
    const hasSignedOut = () => getCurrentUserId() !== userId
    const request = toProfileRequest(values, loadedProfile)
    try {
      const response = await withLoadingOverlay(() => changeProfile(request))
      if (hasSignedOut()) return
      updateStore(request, response)
      loadedProfile = updateLoadedProfile(loadedProfile, request, response)
      notify('positive', 'profile_successfully_changed')
    } catch (error) {
      logError(error)
      if (!hasSignedOut()) notify('negative', 'an_unexpected_error_has_occurred_try_again')
    }
  }
}
