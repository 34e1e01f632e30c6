import { describe, expect, it } from 'vitest'
import { toUrlEncodedForm } from '@/core/http'
import type { CatalogueConfig, CatalogueKind } from './catalogue_config'
import { type CatalogueFilters, toCatalogueQuery } from './catalogue_filters'
import {
  areaTagAndGroupFilterSelects,
  courseAndPodcastQueryParameters,
  progressAndBookmarkFilterToggles,
} from './common_filters'

const load = async () => ({ count: 0, next: null, results: [] })

// Settings of three list pages, as examples.

const podcasts: CatalogueConfig<'podcasts'> = {
  kind: 'podcasts',
  load,
  selects: areaTagAndGroupFilterSelects,
  toggles: progressAndBookmarkFilterToggles,
  queryParameters: courseAndPodcastQueryParameters,
}

const webinars: CatalogueConfig<'webinars'> = {
  kind: 'webinars',
  load,
  selects: areaTagAndGroupFilterSelects,
  toggles: [
    { name: 'progress', value: 'to-do', label: 'next', icon: '', serverValue: 1 },
    { name: 'progress', value: 'finished', label: 'finished', icon: '', serverValue: 4 },
  ],
  queryParameters: {
    search: 'search',
    selected_areas: 'areas',
    selected_groups: 'user_groups',
    selected_tags: 'tags',
    progress: 'status',
  },
}

const library: CatalogueConfig<'library'> = {
  kind: 'library',
  load,
  restoredFilters: 'all',
  selects: [{ name: 'selected_tags', label: 'tags', options: async () => [] }],
  queryParameters: {
    search: 'search',
    selected_extensions: 'extension',
    selected_areas: 'areas',
    selected_categories: 'library_file_category',
    selected_tags: 'tags',
  },
}

// @ts-expect-error -- news can't be filtered by progress
const news: CatalogueConfig<'news'>['queryParameters'] = { progress: 'progress' }
void news

describe('the query of a catalogue', () => {
  const seven = { value: 7, label: 'Seven' }
  const all = { value: 'all' }
  it.each<[CatalogueConfig<CatalogueKind>, Partial<CatalogueFilters>, string]>([
    [
      podcasts,
      { search: '', favorite: 'all', progress: 'all', selected_areas: null, selected_groups: all, selected_tags: all },
      'search=&favorited=false',
    ],
    [
      podcasts,
      {
        search: 'all',
        favorite: 'favorites',
        progress: 'to-do',
        selected_areas: seven,
        selected_groups: seven,
        selected_tags: seven,
      },
      'search=all&favorited=true&areas=7&user_groups=7&tags=7&progress=to-do',
    ],
    [
      webinars,
      { search: '50%', progress: 'finished', selected_areas: seven, selected_groups: all, selected_tags: all },
      'search=50&areas=7&status=4',
    ],
    [
      webinars,
      { search: '', progress: 'to-do', selected_areas: null, selected_groups: all, selected_tags: all },
      'search=&status=1',
    ],
    [
      library,
      {
        search: '',
        selected_areas: all,
        selected_categories: seven,
        selected_tags: [seven, { value: 8 }],
        selected_extensions: [{ value: 'pdf' }],
      },
      'search=&extension=pdf&library_file_category=7&tags=7&tags=8',
    ],
    [
      library,
      {
        search: '',
        selected_areas: all,
        selected_categories: all,
        selected_tags: [seven, all],
        selected_extensions: [],
      },
      'search=',
    ],
  ])('contains the filters that are set (case %#)', (catalogue, filters, query) => {
    expect(toUrlEncodedForm(toCatalogueQuery(catalogue, filters as CatalogueFilters)).toString()).toBe(query)
  })
})
