import { TouchRepeat } from 'quasar'
import type { ObjectDirective } from 'vue'

const repeat = TouchRepeat as ObjectDirective<HTMLElement, () => void>

/**
 * `v-longclick="step"` beside `@click="step"`: a click makes one step, a press repeats it after 400 ms
 * every 50 ms until it ends.
 */
export const vLongclick: ObjectDirective<HTMLElement, () => void> = {
  ...repeat,
  beforeMount: (element, binding, ...nodes) => repeat.beforeMount?.(element, { ...binding, arg: '400:50', modifiers: { mouse: true } }, ...nodes),
}
