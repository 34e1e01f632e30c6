import { certificateImage } from '../assets'
import type { DemoEvaluation } from '../data/activities'
import { pdfPageImages } from '../data/lessons'
import { liveEventStatuses } from '../data/status_codes'
import { createHttpError, findRequestedRecord, paginate } from '../http'
import type { ContentRepository } from '../kinds/content_repository'
import { createContentOperationRoutes } from '../kinds/operation_routes'
import { createContentListResponse } from '../list_response'
import type { DemoState } from '../state'

/** Converts an evaluation to the API response. Courses, webinars and classes have different field names. */
function toEvaluationResponse({ options }: ContentRepository, { questions, ...evaluation }: DemoEvaluation) {
  const { prefix, questions: questionsField } = options.evaluationFields!
  return {
    ...evaluation,
    [questionsField]: questions.map(({ id, title, type, answer }) => ({
      id,
      title,
      [`${prefix}_question_type`]: type,
      [`${prefix}_user_answer_question`]: answer,
    })),
  }
}

const addPageImages = <T extends { extension: string }>(material: T) => ({
  ...material,
  file_preview: material.extension === 'pdf' ? pdfPageImages : [],
})

/**
 * Routes that return courses, events and other content, with their activities, evaluations,
 * materials and certificates.
 */
export const createContentRoutes = (state: DemoState) =>
  createContentOperationRoutes(state, {
    'GET list': ({ context, repository, user }) =>
      createContentListResponse(context, repository, repository.getRecords(user.record.id)),
    /** Returns live and upcoming events. For other content kinds, returns all items, newest first. */
    'GET available'({ context, repository, user }) {
      const records = repository.getRecords(user.record.id)
      const availableRecords = repository.options.eventRegistration
        ? records.filter((record) => repository.options.getFilterValues!(record).status !== liveEventStatuses.ended)
        : records.toReversed()
      return paginate(context, availableRecords.map(repository.toResponse))
    },
    'GET record': ({ repository, record }) => repository.toResponse(record),

    'GET activities'({ repository, record }) {
      const { activities } = repository.getContent(record)
      return repository.options.toActivitiesResponse?.(record, activities) ?? activities
    },
    'GET evaluations': ({ repository, record }) =>
      repository.getContent(record).evaluations.map((evaluation) => toEvaluationResponse(repository, evaluation)),
    'GET materials'({ repository, record }) {
      const { materials } = repository.getContent(record)
      // If the API has no endpoint for a single material, the list contains the images of the material's pages.
      return repository.options.urls.material ? materials : materials.map(addPageImages)
    },
    'GET material': ({ context, repository, record }) =>
      addPageImages(findRequestedRecord(context, repository.getContent(record).materials, 'material_id')),
    'GET materialDownload': ({ context, repository, record }) =>
      void findRequestedRecord(context, repository.getContent(record).materials, 'material_id').hits++,
    'GET open': ({ record }) => {
      record.user_watch = true
    },
    'GET certificate': ({ repository, record }) => {
      if (repository.getProgress(record).result !== 'approved')
        throw createHttpError(404, { detail: 'The user has no certificate yet.' })
      // Storage services sign the URLs of private files.
      return { image: `${certificateImage}?expires=1900000000&signature=demo` }
    },
  })
