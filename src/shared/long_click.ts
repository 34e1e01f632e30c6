import { TouchRepeat } from 'quasar'
import type { ObjectDirective } from 'vue'

const repeat = TouchRepeat as ObjectDirective<HTMLElement, () => void>

/**
 * Use `v-longclick="step"` together with `@click="step"`. A short click calls `step` once. If the
 * button is held down, `step` is called after 400 ms and then every 50 ms, until the button is
 * released.
 */
export const vLongclick: ObjectDirective<HTMLElement, () => void> = {
  ...repeat,
  beforeMount: (element, binding, ...nodes) =>
    repeat.beforeMount?.(element, { ...binding, arg: '400:50', modifiers: { mouse: true } }, ...nodes),
}
