import type { LibraryFileRecord } from '@/api/library'
import { createLibraryFileRecords, type DemoLibraryFile, getFilePreviewImages } from '../data/library'
import { createContentRepository, getProgressFromOpenedDate } from './content_repository'

export const createLibraryFileRepository = () =>
  createContentRepository<DemoLibraryFile, LibraryFileRecord>({
    createRecords: createLibraryFileRecords,
    urls: {
      list: '/zandrel_library_files/files/',
      available: '/zandrel_library_files/files_available/',
      record: ['/zandrel_library_files/files/:id/', '/zandrel_trails/trail/:id_trail/library_file/:id/'],
    },
    searchResultField: 'library_files',
    toResponse: (record) => ({ ...record, file_preview: getFilePreviewImages(record) }),
    getImage: ({ image_urls: images }) => images?.[0]?.image_url,
    getProgress: ({ viewed_date }) => getProgressFromOpenedDate(viewed_date),
  })
