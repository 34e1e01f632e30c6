import { computed, reactive } from 'vue'
import { getter } from '@/core/state'

/** The texts that users have typed but not sent. Each key contains the user's id. */
const unsentTexts = reactive(new Map<string, string>())

/**
 * Returns a text that the user is typing, for `v-model`. The text isn't lost if the user closes its dialog or leaves the page:
 * it is kept until the page is reloaded. `ids` tell which text it is, such as `['chat', webinarId]`.
 */
export function useUnsentText(ids: unknown[]) {
  const key = JSON.stringify([getter('common/id'), ids])
  return computed({
    get: () => unsentTexts.get(key) ?? '',
    set: (text) => unsentTexts.set(key, text),
  })
}
