import { watch } from 'vue'
import { useBus } from '@/core/event_bus'
import { useGetter } from '@/core/state'
import { applyClientColours } from './colours'
import { applySelectedLanguage } from './language'
import { loadSharedData } from './shared_data'

interface Frame {
  /** The event `getAll` loads whatever the age of the data. */
  forceOnGetAll: boolean
  /** False when the page before has just prepared everything. */
  loadsAtStart?: boolean
}

/**
 * What every logged-in frame does: show the user's language and the client's colours at once, keep the
 * shared data fresh, and follow changes of language and client.
 */
export function useSessionFrame({ forceOnGetAll, loadsAtStart = true }: Frame) {
  async function load(force: boolean) {
    if (!(await loadSharedData({ force }))) return
    applyClientColours()
    await applySelectedLanguage()
  }

  void applySelectedLanguage()
  applyClientColours()
  if (loadsAtStart) void load(false)
  useBus('getAll', () => void load(forceOnGetAll))
  watch(useGetter('common/id_user_client_selected'), applyClientColours)
  watch(useGetter('common/id_user_language_selected'), applySelectedLanguage)
}
