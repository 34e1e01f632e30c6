import type { Id, SupportMaterialRecord } from '@/api/records'
import type { GlobalSearchReply } from '@/api/search'
import type { DemoActivity, DemoEvaluation } from '../data/activities'

/**
 * API operations that exist for several content kinds, such as courses and webinars. Each content
 * kind has its own URLs.
 */
export type ApiOperation =
  | 'list'
  | 'available'
  | 'registrations'
  | 'record'
  | 'like'
  | 'favorite'
  | 'reviews'
  | 'review'
  | 'enrolment'
  | 'registration'
  | 'activities'
  | 'evaluations'
  | 'materials'
  | 'material'
  | 'materialDownload'
  | 'certificate'
  | 'open'
  | 'join'
  | 'session'
  | 'chat'
  | 'progress'
  | 'test'
  | 'testResult'
  | 'evaluation'
  | 'game'

/** The stored data of a course, event or other content item, for one user. */
export interface ContentRecord {
  id: number
  title: string
  code?: string | null
  description?: string
  liked?: boolean
  likes?: number
  /** Whether the user has bookmarked the item. Some content kinds use `is_favorited` instead. */
  favorited?: boolean
  is_favorited?: boolean
  starred?: boolean
  user_watch?: boolean
  avg_stars?: number | null
  /** Points that users get for completing the item. */
  score?: number | null
  is_mandatory?: boolean
  is_subscribed?: boolean
  is_self_subscribed?: boolean
}

/** What a course or event consists of, with the progress of one user. */
export interface ActivitiesAndMaterials {
  activities: DemoActivity[]
  evaluations: DemoEvaluation[]
  materials: SupportMaterialRecord[]
}

/** A user's progress and result in a course or event. */
export interface ProgressAndResult {
  /** From 0 to 100. */
  progress: number
  result: 'approved' | 'reproved' | null
  resultDate: string | null
}

/** Describes a content kind, such as courses. Leave out the options for features that the content kind doesn't have. */
interface ContentRepositoryOptions<StoredRecord extends ContentRecord, ResponseRecord extends object = StoredRecord> {
  /** Returns the initial records of a user. */
  createRecords(userId: Id): StoredRecord[]
  /** The URLs of each operation: first the normal URL, then the URLs for an item inside a learning trail. */
  urls: Partial<Record<ApiOperation, string | string[]>>
  /** The field of the global search response that contains items of this content kind. */
  searchResultField?: keyof GlobalSearchReply

  /** Converts a stored record to the API response. By default, the response is the stored record. */
  toResponse?(record: StoredRecord, content: ActivitiesAndMaterials, userId: Id): ResponseRecord
  getImage?(record: StoredRecord): string | null | undefined
  getProgress?(record: StoredRecord, userId: Id): ProgressAndResult
  /**
   * Returns additional values by which lists can be filtered and sorted. The keys are the names of
   * the query parameters.
   */
  getFilterValues?(record: StoredRecord): Record<string, unknown>

  /** Names of the response fields that contain all reviews, and the user's own review. */
  reviewFields?: { allReviews: string; ownReview: string }
  /**
   * For events: names of the fields with the user's registration and the number of free seats.
   * `isListReversed` reverses the list of the user's registrations.
   */
  eventRegistration?: { isRegistered: string; freeSeats?: string; isListReversed?: true }

  /** Returns the activities, evaluations and materials of an item that isn't started. */
  createContent?(record: StoredRecord, userId: Id): Partial<ActivitiesAndMaterials>
  /** Converts the stored activities to the API response. By default, the response contains the stored activities. */
  toActivitiesResponse?(record: StoredRecord, activities: DemoActivity[]): unknown[]
  /** Updates the record's progress and result after the user has completed an activity or evaluation. */
  updateProgress?(record: StoredRecord, content: ActivitiesAndMaterials): void
  /** Marks the course or event as failed. Called if the user has no attempts left in a test that blocks the item. */
  markAsFailed?(record: StoredRecord): void
  /** Resets the progress in the record. The activities are reset automatically. */
  restart?(record: StoredRecord): void

  /** Field names for tests. With the prefix `webcast_test`, the questions are in `webcast_test_questions`. */
  testFields?: { prefix: string; questionId: string }
  /** Field names for evaluations. Responses contain `questions`, and requests contain `answers`. */
  evaluationFields?: { prefix: string; questions: string; answers: string }
}

/**
 * Contains all items of one content kind, such as all courses. Each user has a copy, which contains
 * the user's progress.
 */
export interface ContentRepository<
  StoredRecord extends ContentRecord = ContentRecord,
  ResponseRecord extends object = object,
> {
  /**
   * The URLs, field names and rules of the content kind. For `toResponse`, `getProgress` and `restart`, call the methods
   * below: they also work for content kinds without these options.
   */
  options: ContentRepositoryOptions<StoredRecord, ResponseRecord>
  getRecords(userId: Id): StoredRecord[]
  /** Returns a user's copy of an item. The default user is Ana (id 1). */
  find(id: Id, userId?: Id): StoredRecord
  toResponse(record: StoredRecord): ResponseRecord
  getProgress(record: StoredRecord): ProgressAndResult
  /** Returns the activities, evaluations and materials that belong to a user's record. */
  getContent(record: StoredRecord): ActivitiesAndMaterials
  /** Changes an activity or evaluation, and updates the progress of the course or event. */
  updateActivity(record: StoredRecord, activity: DemoActivity, change: Partial<DemoActivity>): void
  /** Deletes the user's activities and progress, so that the user starts again. */
  restart(record: StoredRecord): void
}

/** Returns the progress in a news article or file. Users complete such items by opening them. */
export const getProgressFromOpenedDate = (openedDate: string | null): ProgressAndResult => ({
  progress: openedDate ? 100 : 0,
  result: openedDate ? 'approved' : null,
  resultDate: openedDate,
})

/** Creates the repository for one content kind. The records of a user are created when they are first needed. */
export function createContentRepository<
  StoredRecord extends ContentRecord,
  ResponseRecord extends object = StoredRecord,
>(options: ContentRepositoryOptions<StoredRecord, ResponseRecord>): ContentRepository<StoredRecord, ResponseRecord> {
  const recordsByUser = new Map<Id, StoredRecord[]>()
  const userIds = new Map<StoredRecord, Id>()
  const contents = new Map<StoredRecord, ActivitiesAndMaterials>()

  function getRecords(userId: Id) {
    const existingRecords = recordsByUser.get(userId)
    if (existingRecords) return existingRecords
    const records = structuredClone(options.createRecords(userId))
    for (const record of records) userIds.set(record, userId)
    recordsByUser.set(userId, records)
    return records
  }

  function getContent(record: StoredRecord) {
    const existingContent = contents.get(record)
    if (existingContent) return existingContent
    const content = {
      activities: [],
      evaluations: [],
      materials: [],
      ...options.createContent?.(record, userIds.get(record)!),
    }
    contents.set(record, content)
    return content
  }

  return {
    options,
    getRecords,
    find: (id, userId = 1) => getRecords(userId).find((record) => String(record.id) === String(id))!,
    toResponse: (record) =>
      options.toResponse?.(record, getContent(record), userIds.get(record)!) ?? (record as object as ResponseRecord),
    getProgress: (record) =>
      options.getProgress?.(record, userIds.get(record)!) ?? { progress: 0, result: null, resultDate: null },
    getContent,
    updateActivity(record, activity, change) {
      Object.assign(activity, change)
      options.updateProgress?.(record, getContent(record))
    },
    restart(record) {
      contents.delete(record)
      options.restart?.(record)
    },
  }
}
