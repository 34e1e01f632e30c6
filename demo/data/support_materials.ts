import type { SupportMaterialRecord } from '@/api/records'
import { audioFiles, sampleFileUrls as files, videos } from '../assets'

const materialRows: [title: string, extension: string, size: string, url: string][] = [
  ['Food hygiene at a glance', 'pdf', '1.2 MB', files.pdf],
  ['Checklist for the first day', 'docx', '48 kB', files.docx],
  ['Temperatures of the week', 'xlsx', '31 kB', files.xlsx],
  ['Talk for your team', 'pptx', '640 kB', files.pptx],
  ['Welcome from the management', 'mp4', '3.4 MB', videos.food_hygiene],
  ['The same for the way home', 'mp3', '480 kB', audioFiles.lesson],
  ['Labels to print', 'zip', '96 kB', files.zip],
]

/** Returns the materials of a course or event. Each material has a different file type. */
export const createSupportMaterials = (contentId: number): SupportMaterialRecord[] =>
  materialRows.map(([title, extension, size, url], index) => ({
    id: contentId * 100 + index + 1,
    title,
    extension,
    size,
    hits: (index * 23) % 60,
    resource_url: url,
    resource_url_download: url,
  }))
