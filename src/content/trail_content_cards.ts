import { type Component, h } from 'vue'
import type { EventKind } from '@/api/events'
import type { TrailContentEntry } from '@/api/trails'
import CourseCard from './CourseCard.vue'
import EventCatalogCard from './EventCatalogCard.vue'
import EventCard from './events/EventCard.vue'
import LibraryCard from './library/LibraryCard.vue'
import NewsCard from './news/NewsCard.vue'
import PodcastCard from './podcasts/PodcastCard.vue'

interface TrailContentCard {
  /**
   * Card component for an entry of a learning trail. Props: `trail`, `content` (the entry), and the
   * record of the course or event.
   * The card emits `changed` to reload the trail, for example because other content may be unlocked now.
   */
  card: Component
  /** Name of the prop for the record, such as "course". */
  record: string
}

/** Creates the card for an event kind. All event kinds use `EventCard`. */
const makeEventCard = (kind: EventKind): TrailContentCard => ({
  card: (props: object) => h(EventCard, { kind, ...props } as never),
  record: 'event',
})

/** The card for each type of content in a learning trail. Unknown types leave an empty place in the grid. */
export const learningTrailCardsByContentType: Record<TrailContentEntry['content_type'], TrailContentCard> = {
  group_training: { card: CourseCard, record: 'course' },
  webcast: makeEventCard('webinars'),
  live_class: makeEventCard('live_classes'),
  news: { card: NewsCard, record: 'news' },
  podcast: { card: PodcastCard, record: 'podcast' },
  library_file: { card: LibraryCard, record: 'library' },
  presential_event_catalog: { card: EventCatalogCard, record: 'event_catalog' },
}
