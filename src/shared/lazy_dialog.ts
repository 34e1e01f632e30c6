import { type Component, computed, defineComponent, h, shallowRef, watch } from 'vue'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { importWithRetry } from '@/core/missing_chunks'
import { notify } from '@/core/notify'
import { logError } from '@/core/reporting/log_error'
import { useIsUnmounted } from './use_is_unmounted'

/**
 * Returns a dialog whose code is loaded when the dialog is first opened. Until then, nothing is rendered, so a list can
 * have hundreds of these dialogs. If loading fails, an error notification is shown, and the dialog is closed.
 *
 * The `v-model` is either a boolean, or the data of the dialog, such as the id of a file. `null` closes the dialog.
 */
export function defineLazyDialog<T extends Component>(load: () => Promise<{ default: T }>): T {
  /** All uses of the dialog share this ref, so the dialog is only loaded once. */
  const dialog = shallowRef<T>()

  return defineComponent({
    inheritAttrs: false,
    props: { modelValue: null /* any type */ },
    emits: ['update:modelValue'],
    setup(props, { attrs, slots, emit }) {
      const isOpen = computed(() => props.modelValue != null && props.modelValue !== false)
      const hasBeenOpened = shallowRef(false)
      const isUnmounted = useIsUnmounted()

      const setModel = (value: unknown) => emit('update:modelValue', value)

      async function loadDialog() {
        try {
          dialog.value = (await withLoadingOverlay(() => importWithRetry(load))).default
        } catch (error) {
          logError(error)
          if (isUnmounted()) return
          notify('negative', 'an_unexpected_error_has_occurred_try_again')
          const closedValue = typeof props.modelValue === 'boolean' ? false : null
          setModel(closedValue)
        }
      }

      watch(
        isOpen,
        (open) => {
          if (!open) return
          hasBeenOpened.value = true
          if (!dialog.value) void loadDialog()
        },
        { immediate: true },
      )

      return () => {
        if (!dialog.value || !hasBeenOpened.value) return undefined
        return h(dialog.value, { ...attrs, modelValue: props.modelValue, 'onUpdate:modelValue': setModel }, slots)
      }
    },
    // For the type checker, the result is the dialog itself, with the same props, events and slots.
  }) as unknown as T
}
