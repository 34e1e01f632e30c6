import { reactive, ref } from 'vue'
import { type ForumTopicEntry, type ForumTopicRecord, readForumTopic } from '@/api/forum'
import type { Id } from '@/api/records'
import { attempt } from '@/core/attempt'
import { withLoadingOverlay } from '@/core/loading_overlay'
import { trackUserAction } from '@/core/reporting/tag_manager'

/** Loads the forum topic that the user has clicked, and then opens its dialog. */
export function useTopicDialog(courseId: Id) {
  const isOpen = ref(false)
  /** The topic as it is in the list, without its answers. */
  const entry = ref<ForumTopicEntry>()
  /** The topic with its answers. `undefined` if it couldn't be loaded. */
  const topic = ref<ForumTopicRecord>()

  function open(clickedEntry: ForumTopicEntry) {
    entry.value = clickedEntry
    topic.value = undefined
    return withLoadingOverlay(async () => {
      await load(clickedEntry)
      isOpen.value = true
    })
  }

  /** Until the response arrives, the dialog still shows the old version of the topic and the user's unsent answer. */
  async function reload() {
    const currentEntry = entry.value
    if (currentEntry) await withLoadingOverlay(() => load(currentEntry))
  }

  const load = ({ id }: ForumTopicEntry) =>
    attempt(async () => {
      const loadedTopic = await readForumTopic({ id: courseId, topic_id: id })
      const isFirstLoad = topic.value === undefined
      if (isFirstLoad) trackUserAction({ category: 'forum', action: 'topic opened', label: loadedTopic.title })
      topic.value = loadedTopic
    })

  return reactive({ isOpen, entry, topic, open, reload })
}
