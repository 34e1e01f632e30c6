import type { LibraryFileRecord } from '@/api/library'
import { type AcademyFile, makeLibraryFiles, previewOf } from '../data/library'
import { createKind, readAs } from './kind'

export const createLibrary = () => createKind<AcademyFile, LibraryFileRecord>({
  make: makeLibraryFiles,
  addresses: {
    list: '/zandrel_library_files/files/',
    available: '/zandrel_library_files/files_available/',
    record: ['/zandrel_library_files/files/:id/', '/zandrel_trails/trail/:id_trail/library_file/:id/'],
  },
  foundAs: 'library_files',
  shown: (record) => ({ ...record, file_preview: previewOf(record) }),
  picture: ({ image_urls: [first] }) => first?.image_url,
  standing: ({ viewed_date }) => readAs(viewed_date),
})
