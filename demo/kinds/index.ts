import type { createForum } from '../data/forum'
import { createCatalogues } from './catalogues'
import { createCourses } from './courses'
import { createLibrary } from './library'
import { createLiveClasses } from './live_classes'
import { createNews } from './news'
import { createPlaylists, createPodcasts } from './podcasts'
import { createPresentials } from './presentials'
import { createTrails } from './trails'
import { createWebinars } from './webinars'

/** Every kind of content, under the name of its list in the client. */
export function createKinds(forum: ReturnType<typeof createForum>) {
  const courses = createCourses(forum)
  const presentials = createPresentials()
  const webinars = createWebinars()
  const live_classes = createLiveClasses()
  const news = createNews()
  const library = createLibrary()
  const podcasts = createPodcasts()
  const catalogues = createCatalogues(presentials)
  /** What a trail can hold, by the server's name. */
  const held = { group_training: courses, webcast: webinars, live_class: live_classes, news, library_file: library, podcast: podcasts, presential_event_catalog: catalogues }
  return { courses, trails: createTrails(held), presentials, webinars, live_classes, news, library, podcasts, playlists: createPlaylists(podcasts), catalogues }
}
