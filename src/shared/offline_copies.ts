import { dispatch, getter } from '@/core/state'
import type { OfflineEntry } from '@/core/state/modules/kept_on_device'
import type { Id } from '@/api/records'

// The videos and sounds that the phone app keeps on the device. A copy that is being renewed has two entries:
// the old one still plays, also when the download fails or the app is closed meanwhile.

type Version = Pick<OfflineEntry, 'item_id' | 'updated_date'>

const change = (entries: OfflineEntry[]) => dispatch('offline_course/SET_ACTIVITIES', [entries])
const entries = () => getter('offline_course/activities')

const isVersion = ({ item_id, updated_date }: Version) => (entry: OfflineEntry) => entry.item_id === item_id && entry.updated_date === updated_date

/** The address under which a kept file plays. */
export const keptAddress = (list: OfflineEntry[], id: Id) => list.find(({ item_id, downloading, src }) => item_id === id && !downloading && src)?.src

/** Whether the device has this version, or is fetching it. */
export function copyState(list: OfflineEntry[], version: Version) {
  const own = list.filter(isVersion(version))
  return own.some(({ downloading }) => !downloading) ? 'kept' : own.length ? 'downloading' : 'none'
}

export function beginCopy({ item_id, updated_date }: Version) {
  change([...entries().filter((entry) => entry.item_id !== item_id || !entry.downloading), { item_id, updated_date, src: '', downloading: true }])
  dispatch('offline_course/SET_DOWNLOADING', [true])
}

/** The new file takes the place of the older ones. */
export const keepCopy = ({ item_id, updated_date }: Version, src: string) =>
  change([...entries().filter((entry) => entry.item_id !== item_id), { item_id, updated_date, src, downloading: false }])

export const giveUpCopy = ({ item_id }: Version) => change(entries().filter((entry) => entry.item_id !== item_id || !entry.downloading))

export const removeCopy = ({ item_id }: Version) => change(entries().filter((entry) => entry.item_id !== item_id))

/** Downloads end with the app that began them. */
export function forgetUnfinished() {
  change(entries().filter(({ downloading }) => !downloading))
  dispatch('offline_course/SET_DOWNLOADING', [false])
}
