import { computed, type Ref, watch } from 'vue'
import type { Id } from '@/api/records'
import type { MessageKey } from '@/texts'
import { notify } from '@/core/notify'
import { withOverlay } from '@/core/overlay'
import { useLatest } from '@/shared/use_latest'

/** For the dialog of an item that is named by its id: it is read first, and what can't be had doesn't open. */
export function useOpenedItem<T extends { id: Id }>(id: Ref<Id | null>, read: (id: Id) => Promise<T>, refusal: () => MessageKey) {
  const { data: item, hasFailed, load, reset } = useLatest((asked: Id) => withOverlay(() => read(asked)))

  watch(id, async (asked) => {
    if (asked === null) return
    // The record of an earlier opening would open at once.
    reset()
    await load(asked)
    if (!hasFailed.value || id.value !== asked) return
    id.value = null
    notify('negative', refusal())
  }, { immediate: true })

  const isShown = () => item.value !== undefined && String(item.value.id) === String(id.value)
  /** The dialog closes with every change of the address, also when that names the next item: only its own is given up. */
  const isOpen = computed({ get: isShown, set: () => { if (isShown()) id.value = null } })

  return { item, isOpen }
}
