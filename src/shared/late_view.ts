import { type Component, defineComponent, h, onBeforeUnmount, shallowRef } from 'vue'
import { loadPiece } from '@/core/lost_pieces'
import { notify } from '@/core/notify'
import { withOverlay } from '@/core/overlay'
import { logFailure } from '@/core/reporting/log_failure'
import TryAgain from './TryAgain.vue'

/**
 * A view that comes when it is first shown. If it is lost on its way, a dialog (whatever has a `v-model`) goes back to
 * `undefined`, as before its first opening, and the learner is told; any other view gives its place to "Try again".
 */
export function lateView<T extends Component>(load: () => Promise<{ default: T }>, loading?: Component): T {
  const view = shallowRef<T>()

  return defineComponent({
    inheritAttrs: false,
    setup(_, { attrs, slots }) {
      const isLost = shallowRef(false)
      const close = attrs['onUpdate:modelValue'] as ((value: undefined) => void) | undefined
      let isGone = false
      onBeforeUnmount(() => { isGone = true })

      async function fetchView() {
        isLost.value = false
        try {
          view.value = (await loadPiece(load)).default
        } catch (error) {
          logFailure(error)
          if (isGone) return
          isLost.value = true
          if (!close) return
          notify('negative', 'an_unexpected_error_has_occurred_try_again')
          close(undefined)
        }
      }
      // What comes at once shows no sign of waiting.
      const isSlow = shallowRef(false)
      setTimeout(() => { isSlow.value = true }, 200)
      if (!view.value) void (close ? withOverlay(fetchView) : fetchView())

      return () => {
        if (view.value) return h(view.value, attrs, slots)
        if (!isLost.value) return loading && isSlow.value ? h(loading) : undefined
        return close ? undefined : h(TryAgain, { class: 'full-height q-pa-md', onAgain: fetchView })
      }
    },
  }) as unknown as T
}
