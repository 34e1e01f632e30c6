import { onBeforeUnmount, watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { $eventBus, useBus } from '@/core/event_bus'
import { useGetter } from '@/core/state'
import { applyClientColours } from './colours'
import { applySelectedLanguage } from './language'
import { isSelectionPending } from './selection'
import { loadSharedData } from './shared_data'

interface Frame {
  /** The event `getAll` loads whatever the age of the data. */
  forceOnGetAll: boolean
  /** Content depends on the language: after a change the learner starts again at home. */
  leadsHome: boolean
  /** False when the page before has just prepared everything. */
  loadsAtStart?: boolean
}

/**
 * What every logged-in frame does: show the user's language and the client's colours at once, keep the
 * shared data fresh, and follow changes of language and client.
 */
export function useSessionFrame({ forceOnGetAll, leadsHome, loadsAtStart = true }: Frame) {
  const route = useRoute()
  const router = useRouter()
  let isFirstLanguage = true
  let isLeft = false

  async function changeLanguage() {
    // A language that the server may still refuse leads nowhere: the load that follows a chosen one does.
    const isLeading = leadsHome && !isFirstLanguage && !isSelectionPending()
    isFirstLanguage = false
    await applySelectedLanguage()
    // A slow answer must not pull the learner out of the activity that was opened meanwhile.
    if (!isLeading || isLeft) return
    if (route.name === 'home') {
      $eventBus.emit('reloadHome', [])
      $eventBus.emit('reloadPoints', [])
    } else await router.push({ name: 'home' })
  }

  async function load(force: boolean) {
    if (!(await loadSharedData({ force }))) return
    applyClientColours()
    await changeLanguage()
  }

  void applySelectedLanguage()
  applyClientColours()
  if (loadsAtStart) void load(false)
  useBus('getAll', () => void load(forceOnGetAll))
  watch(useGetter('common/id_user_client_selected'), applyClientColours)
  watch(useGetter('common/id_user_language_selected'), changeLanguage)
  onBeforeUnmount(() => { isLeft = true })
}
