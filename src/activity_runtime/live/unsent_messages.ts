import { computed, reactive } from 'vue'

/** The chat messages that users have begun but not sent. Each key contains the ids of the user and the event. */
const unsentMessages = reactive(new Map<string, string>())

/**
 * Returns the text that the user is typing in a chat. It isn't lost when the chat closes, or when the user leaves the
 * broadcast, for example to open the materials on the event's page.
 */
export const useUnsentMessage = (key: string) =>
  computed({
    get: () => unsentMessages.get(key) ?? '',
    set: (message) => unsentMessages.set(key, message),
  })
