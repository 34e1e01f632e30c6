import type { PresentialCatalogRecord } from '@/api/trails'
import { createClassCatalogueRecords, type DemoClassCatalogue } from '../data/trails'
import { createContentRepository } from './content_repository'
import type { FaceToFaceClassRepository } from './presentials'

/**
 * Creates the repository with the catalogues of face-to-face classes. To complete a catalogue,
 * users have to pass one class.
 */
export const createClassCatalogueRepository = (faceToFaceClasses: FaceToFaceClassRepository) =>
  createContentRepository<DemoClassCatalogue, PresentialCatalogRecord>({
    createRecords: createClassCatalogueRecords,
    urls: { record: '/zandrel_trails/trail/:id_trail/presential_event_catalog/:id/' },
    toResponse: ({ classIds, ...record }, _, userId) => ({
      ...record,
      list_events: classIds.map((id) => faceToFaceClasses.toResponse(faceToFaceClasses.find(id, userId))),
    }),
    getProgress: ({ classIds }, userId) => {
      const results = classIds.map((id) => faceToFaceClasses.getProgress(faceToFaceClasses.find(id, userId)))
      return results.find(({ result }) => result === 'approved') ?? results[0]!
    },
  })
