import { TouchRepeat } from 'quasar'
import type { ObjectDirective } from 'vue'

/** Quasar's directive that calls its handler repeatedly while an element is pressed. */
const repeat = TouchRepeat as ObjectDirective<HTMLElement, () => void>
/** The delays before the first and before each further call, in milliseconds. */
const delays = '400:50'

/**
 * Use `v-longclick="step"` together with `@click="step"`. A short click calls `step` once. If the
 * button is held down, `step` is called after 400 ms and then every 50 ms, until the button is
 * released.
 */
export const vLongclick: ObjectDirective<HTMLElement, () => void> = {
  ...repeat,
  beforeMount: (element, binding, ...nodes) =>
    repeat.beforeMount?.(element, { ...binding, arg: delays, modifiers: { mouse: true } }, ...nodes),
}
