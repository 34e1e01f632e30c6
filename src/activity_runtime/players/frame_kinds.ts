import type { ActivityRecord } from '@/api/activities'
import { type CourseIds, readCloudPackage } from '@/api/courses'
import { pageAddress } from '@/core/helpers/page_address'
import { officeViewer } from '@/shared/files/office_viewer'
import { followWww, slideFrame } from './frame_addresses'

/** What differs between the activities that are a page in a frame. */
interface FrameKind {
  /** What the frame shows; without an address there is no frame. */
  address: (activity: ActivityRecord, ids: CourseIds) => string | Promise<string>
  /** What opens in a window of its own for those who see nothing in the frame. */
  link?: (activity: ActivityRecord) => string | null | undefined
  /** Only the server knows whether a package was finished; the learner can ask it. */
  hasCheck?: true
  reports: 'each load' | 'once'
  /** Done once it has been opened; otherwise only the check finds out. */
  isDoneByReport: boolean
  element?: 'embed'
}

const officeOptions = { wdPrint: '0', wdEmbedCode: '0', wdDownload: '0' }

export const frameKinds: Record<string, FrameKind | undefined> = {
  html: {
    address: ({ resource }) => followWww(resource),
    link: ({ resource }) => followWww(resource),
    reports: 'each load', isDoneByReport: true,
  },
  ppt: {
    address: ({ resource }) => (resource ? pageAddress(officeViewer(resource, officeOptions)) : ''),
    reports: 'each load', isDoneByReport: true,
  },
  scorm: {
    address: ({ scorm_url }) => followWww(scorm_url),
    link: ({ scorm_url }) => scorm_url,
    hasCheck: true, reports: 'each load', isDoneByReport: false,
  },
  scorm_cloud: {
    address: async ({ item_id }, { id }) => pageAddress(await readCloudPackage(id, item_id)),
    link: ({ resource_scorm_cloud }) => resource_scorm_cloud,
    hasCheck: true, reports: 'each load', isDoneByReport: true,
  },
  linkedin_slidshare: {
    address: ({ resource }) => slideFrame(resource),
    reports: 'once', isDoneByReport: true,
  },
  flash: {
    address: ({ resource }) => pageAddress(resource),
    reports: 'once', isDoneByReport: true, element: 'embed',
  },
}
