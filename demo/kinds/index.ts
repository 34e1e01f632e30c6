import type { CourseForums } from '../data/forum'
import { createClassCatalogueRepository } from './catalogues'
import { createCourseRepository } from './courses'
import { createLibraryFileRepository } from './library'
import { createLiveClassRepository } from './live_classes'
import { createNewsRepository } from './news'
import { createPlaylistRepository, createPodcastRepository } from './podcasts'
import { createFaceToFaceClassRepository } from './presentials'
import { createLearningTrailRepository } from './trails'
import { createWebinarRepository } from './webinars'

/** Creates a repository for each content kind. */
export function createContentRepositories(forums: CourseForums) {
  const courses = createCourseRepository(forums)
  const presentials = createFaceToFaceClassRepository()
  const webinars = createWebinarRepository()
  const live_classes = createLiveClassRepository()
  const news = createNewsRepository()
  const library = createLibraryFileRepository()
  const podcasts = createPodcastRepository()
  const catalogues = createClassCatalogueRepository(presentials)
  /** Learning trails can contain items from these repositories. The keys are the API's names of the content types. */
  const repositoriesByContentType = {
    group_training: courses,
    webcast: webinars,
    live_class: live_classes,
    news,
    library_file: library,
    podcast: podcasts,
    presential_event_catalog: catalogues,
  }
  const trails = createLearningTrailRepository(repositoriesByContentType)
  const playlists = createPlaylistRepository(podcasts)
  return { courses, trails, presentials, webinars, live_classes, news, library, podcasts, playlists, catalogues }
}
