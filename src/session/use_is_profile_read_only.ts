import { computed } from 'vue'
import { getter } from '@/core/state'

const externallyManagedStatus = 5

/** Whether the user's data and password are managed in another system, so that they can't be changed in this app. */
export const useIsProfileReadOnly = () =>
  computed(() => String(getter('common/status')) === String(externallyManagedStatus))
