import { type Context, Hono } from 'hono'
import { findRequestedRecord, getSignedInUser } from '../http'
import type { DemoState } from '../state'

const libraryUrl = '/zandrel_library_files'
const fileUrl = `${libraryUrl}/files/:id`

/** Routes that only exist for library files: filter options, and counters of views and downloads. */
export function createLibraryRoutes(state: DemoState): Hono {
  const findRequestedFile = (context: Context) =>
    findRequestedRecord(context, state.library.getRecords(getSignedInUser(context).record.id))
  /**
   * Creates a handler that returns the options of a filter. The API calls an option's text either
   * `name` or `title`.
   */
  const sendOptions =
    (list: 'country_areas' | 'tags' | 'library_file_categories', nameField: 'name' | 'title') => (context: Context) => {
      getSignedInUser(context)
      return context.json(state.formOptionLists[list].map(({ id, label }) => ({ id, [nameField]: label })))
    }

  return new Hono()
    .get(`${libraryUrl}/files/areas_filter/`, sendOptions('country_areas', 'name'))
    .get(`${libraryUrl}/files/area_category_tags_filter/`, sendOptions('tags', 'title'))
    .get(`${libraryUrl}/categories/`, sendOptions('library_file_categories', 'title'))
    .on(
      'GET',
      [`${fileUrl}/request_view_file/`, '/zandrel_trails/trail/:id_trail/library_file/:id/request_view_file/'],
      (context) => {
        findRequestedFile(context).viewed_date ??= new Date().toISOString()
        return context.json({})
      },
    )
    .get(`${fileUrl}/request_file_download/`, (context) => {
      findRequestedFile(context).hits++
      return context.json({})
    })
}
