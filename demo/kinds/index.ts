import type { createForum } from '../data/forum'
import { makeCatalogues } from '../data/trails'
import { createCourses } from './courses'
import { createKind } from './kind'
import { createLibrary } from './library'
import { createNews } from './news'
import { createTrails } from './trails'

/** Every kind of content, under the name of its list in the client. */
export function createKinds(forum: ReturnType<typeof createForum>) {
  const courses = createCourses(forum)
  const news = createNews()
  const library = createLibrary()
  /** What a trail can hold, by the server's name. */
  const held = {
    group_training: courses,
    news,
    library_file: library,
    presential_event_catalog: createKind({ make: makeCatalogues, addresses: {} }),
  }
  return { courses, trails: createTrails(held), news, library }
}
