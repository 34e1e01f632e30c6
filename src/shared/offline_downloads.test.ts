import { expect, it, vi } from 'vitest'
import { getter } from '@/core/state'
import {
  addUnfinishedDownload,
  getActivityDownloadState,
  getDownloadedFileUrl,
  removeInterruptedDownloads,
  storeFinishedDownload,
  updateDownloadedFileUrls,
} from './offline_downloads'

vi.mock('@/core/native_app', () => ({ getSavedFileUrl: async (url: string) => url.replace('old', 'new') }))

it('after an update of the native app, lessons still play from their own files, and interrupted downloads can start again', async () => {
  const video = { item_id: 1, updated_date: 'May' }
  const newVideo = { item_id: 1, updated_date: 'June' }
  const audio = { item_id: 2, updated_date: 'May' }
  const otherAudio = { item_id: 3, updated_date: 'May' }
  storeFinishedDownload(video, 'old/1.mp4')
  storeFinishedDownload(audio, 'old/2.mp3')
  addUnfinishedDownload(newVideo)
  addUnfinishedDownload(otherAudio)

  // The user updates the app, and opens it again.
  removeInterruptedDownloads()
  await updateDownloadedFileUrls()
  const downloads = getter('offline_course/activities')
  expect([1, 2, 3].map((id) => getDownloadedFileUrl(downloads, id))).toEqual(['new/1.mp4', 'new/2.mp3', undefined])
  const states = [video, newVideo, audio, otherAudio].map((file) => getActivityDownloadState(downloads, file))
  expect(states).toEqual(['downloaded', 'none', 'downloaded', 'none'])
})
