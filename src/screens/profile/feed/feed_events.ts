import type { Id } from '@/api/records'
import type { MessageKey } from '@/texts'

/** One event of the live document; the server keeps the names short. */
export interface FeedEntry {
  /** What has happened. */
  s: string
  /** The title of what it is about, and who did it. */
  p?: { t?: string; n?: string } | null
  /** The badge's id. */
  i?: Id
  /** Its own picture, as a path in the storage. */
  im?: string | null
  d: string
}

interface Event {
  /** Before the title. Of something published it is the subject, else what the named learner did. */
  text: MessageKey
  /** After the title of something published. */
  end?: MessageKey
  /** In `public/placeholders`. A badge has none. */
  picture?: 'course' | 'podcast' | 'trails' | 'file' | 'webcast' | 'news'
  /** The title is underlined, as names are. */
  isUnderlined?: true
}

/** An event that isn't here is left out of the feed. */
export const feedEvents: Record<string, Event> = {
  gtp: { text: 'the_training', end: 'was_published', picture: 'course' },
  gtur: { text: 'earned_a_certification_on_the_training', picture: 'course' },
  gtul: { text: 'liked_the_training', picture: 'course' },
  gtus: { text: 'evaluated_the_training', picture: 'course' },
  gtuf: { text: 'favorited_the_training', picture: 'course' },
  ppul: { text: 'liked_the_podcast', picture: 'podcast' },
  ppus: { text: 'evaluated_the_podcast', picture: 'podcast' },
  ppuf: { text: 'favorited_the_podcast', picture: 'podcast' },
  tp: { text: 'the_trail', end: 'was_published_f', picture: 'trails' },
  tur: { text: 'earned_a_certification_on_the_trail', picture: 'trails' },
  tul: { text: 'liked_the_trail', picture: 'trails' },
  tus: { text: 'evaluated_the_trail', picture: 'trails' },
  tuf: { text: 'favorited_the_trail', picture: 'trails' },
  lfp: { text: 'the_file', end: 'was_published_on_the_library', picture: 'file', isUnderlined: true },
  bu: { text: 'earned_the_badge' },
  wcp: { text: 'the_webinar', end: 'was_published', picture: 'webcast' },
  nc: { text: 'commented_the_news', picture: 'news' },
  lcul: { text: 'liked_the_live_class', picture: 'course' },
}
