import { LocalStorage } from 'quasar'
import { defineModule } from '../define_module'
import type { Choice, Id, SiteListEntry } from '../records'

const all = (): Choice => ({ value: 'all' })
const labelledAll = (): Choice => ({ label: 'all_f', value: 'all' })

// --- Filters of the catalogue pages ---

export const courses = defineModule({
  state: () => ({
    favorite: 'all', progress: 'all', search: '', selected_areas: all(), subscription_type: 'all',
    selected_groups: all(), selected_tags: all(),
  }),
  actions: { SET_FILTERS: ['favorite', 'progress', 'search', 'selected_areas', 'subscription_type', 'selected_groups', 'selected_tags'] },
  bare: { SET_PROGRESS: 'progress' },
})

export const trails = defineModule({
  state: () => ({ favorite: 'all', progress: 'all', search: '', selected_areas: null as Choice | null, subscription_type: 'all' }),
  actions: { SET_FILTERS: ['favorite', 'progress', 'search', 'selected_areas', 'subscription_type'] },
  bare: { SET_PROGRESS: 'progress' },
})

export const podcasts = defineModule({
  state: () => ({
    favorite: 'all', origin: 'podcasts', playlist: [] as Id[], progress: 'all', search: '', selected_areas: null as Choice | null,
    selected_groups: all(), selected_tags: all(), trail_id: null as Id | null,
  }),
  actions: {
    SET_FILTERS: ['favorite', 'progress', 'search', 'selected_areas', 'selected_groups', 'selected_tags'],
    SET_FILTERS_SEARCH: ['search'],
    SET_PLAYLIST: ['playlist'],
    SET_ORIGIN: ['origin'],
    SET_TRAIL_ID: ['trail_id'],
  },
  bare: { SET_PROGRESS: 'progress' },
})

const eventFilters = () => ({
  progress: 'all', search: '', selected_areas: null as Choice | null, selected_groups: all(), selected_tags: all(),
})
const eventActions = { SET_FILTERS: ['progress', 'search', 'selected_areas', 'selected_groups', 'selected_tags'] } as const

export const presentials = defineModule({
  state: () => ({ ...eventFilters(), presential_status: null as Id | null }),
  actions: eventActions,
  bare: { SET_PROGRESS: 'progress' },
})

export const live_classes = defineModule({
  state: () => ({ ...eventFilters(), live_class_status: null as Id | null, live_class_is_online: false }),
  actions: { ...eventActions, SET_LIVE_CLASS_STATUS: ['live_class_status'], SET_LIVE_CLASS_IS_ONLINE: ['live_class_is_online'] },
  bare: { SET_PROGRESS: 'progress' },
})

export const webinars = defineModule({
  state: () => ({
    ...eventFilters(), webinar_status: null as Id | null, webinar_is_online: false,
    webcast_lounge_template: '' as string | Record<string, unknown>,
  }),
  actions: {
    ...eventActions,
    SET_WEBINAR_STATUS: ['webinar_status'],
    SET_WEBINAR_IS_ONLINE: ['webinar_is_online'],
    SET_LOUNGE_TEMPLATE: ['webcast_lounge_template'],
  },
  bare: { SET_PROGRESS: 'progress' },
})

export const library = defineModule({
  state: () => ({
    search: '', selected_areas: labelledAll(), selected_categories: labelledAll(), selected_tags: [] as Choice[],
    selected_extensions: [] as Choice[], loading: false,
  }),
  actions: {
    SET_FILTERS: ['search', 'selected_areas', 'selected_categories', 'selected_tags', 'selected_extensions'],
    SET_FILTERS_SEARCH: ['search'],
    SET_FILTERS_CATEGORY: ['selected_categories'],
    SET_FILTERS_TAG: ['selected_tags'],
    SET_LOADING: ['loading'],
  },
})

export const news = defineModule({
  state: () => ({ search: '', selected_areas: labelledAll(), selected_tags: [] as Choice[] }),
  actions: { SET_FILTERS: ['search', 'selected_areas', 'selected_tags'] },
})

export const faq = defineModule({
  state: () => ({ categories: [] as Choice[], category: 'all' as Id, search: '' }),
  actions: { SET_CATEGORIES: ['categories'], SET_CATEGORY: ['category'], SET_SEARCH: ['search'] },
})

export const events = defineModule({
  state: () => ({ begin_date: null as string | null, end_date: null as string | null }),
  actions: { SET_BEGIN_DATE: ['begin_date'], SET_END_DATE: ['end_date'] },
})

export const reward_store = defineModule({
  state: () => ({ category: 'all' as Id, reward_user_points: 0, reward_user_level_id: null as Id | null }),
  actions: { SET_CATEGORY: ['category'] },
})

// --- What one screen leaves for another ---

export const notifications = defineModule({
  state: () => ({ badge_id: null as Id | null, message_id: null as Id | null, news_id: null as Id | null }),
  actions: { SET_BADGE_ID: ['badge_id'], SET_MESSAGE_ID: ['message_id'], SET_NEWS_ID: ['news_id'] },
})

export const redirect = defineModule({
  state: () => ({ redirect: '', token: '' }),
  actions: { SET_REDIRECT: ['redirect'], SET_TOKEN: ['token'] },
})

export const utils = defineModule({
  state: () => ({ route_from: undefined as string | undefined, loading_activities: false }),
  bare: { SET_ROUTE_FROM: 'route_from', SET_LOADING_ACTIVITIES: 'loading_activities' },
})

export const global_search = defineModule({
  state: () => ({ show_global_search: false }),
  actions: { SET_SHOW_GLOBAL_SEARCH: ['show_global_search'] },
})

export interface WelcomeBanner {
  id: Id
  title: string
  content: string
  banner_welcome_images: { name: string; image_url: string }[]
  banner_welcome_type_slug: string
  start_date: string
  end_date: string
}

export const welcome_banner = defineModule({
  state: () => ({ welcome_banner: [] as WelcomeBanner[] }),
  actions: { SET_WELCOME_BANNER: ['welcome_banner'] },
})

export interface CountryChoice {
  label: string
  value: Id
}

const portfolioState = () => ({ countries: [] as unknown[], country: null as CountryChoice | null, courses: [] as unknown[] })

export const portfolio = defineModule({
  state: portfolioState,
  actions: { SET_COUNTRIES: ['countries'], SET_COURSES: ['courses'] },
  custom: {
    SET_COUNTRY(state: ReturnType<typeof portfolioState>, [country]: [CountryChoice | null]) {
      state.country = country
      LocalStorage.set('stored_country', country)
    },
  },
})

export const user = defineModule({
  state: () => ({ address: [] as unknown[], birthday: '', email: '', full_name: '' }),
  actions: { SET_USER_DATA: ['address', 'birthday', 'email', 'full_name'] },
})

// --- Data that several screens read ---

const siteLists = [
  'country_areas', 'faq_categories', 'genders', 'group_users_labels', 'groups_user', 'library_file_categories',
  'library_file_extensions', 'marital_status', 'reward_categories', 'reward_departments', 'reward_levels', 'tags', 'countries',
] as const

export type SiteLists = Record<(typeof siteLists)[number], SiteListEntry[]>

export const site_lists = defineModule({
  state: () => Object.fromEntries(siteLists.map((name) => [name, []])) as unknown as SiteLists,
  getters: {
    countries: (state: SiteLists) => state.countries.map((country) => ({ ...country, label: country.name, code: country.label })),
  },
  custom: {
    SET_LISTS(state: SiteLists, [lists]: [SiteLists]) {
      siteLists.forEach((name) => { state[name] = lists[name] })
    },
  },
})

/** A video or audio activity kept on the phone. */
export interface OfflineEntry {
  item_id: Id
  updated_date: string
  /** The saved file's address in the phone; empty while it is being fetched. */
  src: string
  downloading: boolean
}

export const offline_course = defineModule({
  state: () => ({ activities: [] as OfflineEntry[], downloading: false }),
  actions: { SET_ACTIVITIES: ['activities'], SET_DOWNLOADING: ['downloading'] },
})

export const cookies_policy = defineModule({
  state: () => ({ accept_cookies: false, policy_modal: false, policy_preferences_modal: false }),
  actions: {
    SET_COOKIES: ['accept_cookies'],
    SET_OPTIONAL_COOKIES: ['accept_cookies'],
    SET_POLICY: ['policy_modal'],
    SET_POLICY_PREFERENCES: ['policy_preferences_modal'],
  },
})
