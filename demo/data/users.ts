import type { UserRecord } from '@/api/records'
import { type UserProfile, createUserProfile } from './user_profiles'
import type { createCompanies, DemoCompany } from './companies'
import { defaultPassword, languageIds } from './platform'

export interface DemoUser {
  username: string
  password: string
  /**
   * Number of an identity document. If the settings allow it, users can sign in with this number
   * instead of the username.
   */
  document: string
  /** Describes the demo user on the page /academy/, for example "Has to accept the cookie policy." */
  about: string
  /** The points that the user has earned. */
  score?: number
  /** Banners that the user sees after the sign-in. */
  banners?: 'welcome' | 'accessEnded'
  /** Whether the user still has to complete the required courses before redeeming points. */
  lacksTraining?: boolean
  record: UserRecord
  /** The data in the profile form. */
  account: UserProfile
}

interface UserOptions extends Pick<
  DemoUser,
  'username' | 'about' | 'document' | 'score' | 'banners' | 'lacksTraining'
> {
  id: number
  name: string
  companies: DemoCompany[]
  password?: string
  record?: Partial<UserRecord>
}

/** Returns a user. By default, the user has accepted the terms and answered all mandatory surveys. */
export const createUser = ({
  id,
  username,
  name,
  about,
  document,
  companies,
  password = 'academy',
  score = 490,
  banners,
  lacksTraining,
  record,
}: UserOptions): DemoUser => ({
  username,
  password,
  document,
  about,
  score,
  banners,
  lacksTraining,
  account: createUserProfile(username),
  record: {
    id,
    full_name: name,
    email: `${username}@example.com`,
    user_image: `/media/avatars/${id}.webp`,
    status: 1,
    is_superuser: false,
    accept_terms_and_conditions: '2024-03-04T12:00:00Z',
    accept_cookies_policy: '2024-03-04T12:00:00Z',
    has_mandatory_surveys: false,
    id_user_language_selected: languageIds.english,
    id_user_client_selected: companies[0]!.id,
    id_user_client_country_selected: companies[0]!.countries[0]!.id,
    id_user_client_profile: 1,
    user_clients: companies.map(({ id, name, countries }) => ({ id, name, countries })),
    user_client_module_items: companies.map(({ id }) => ({ id, module_items: [] })),
    user_branches: [{ id: 1, name: 'São Paulo', document: '', register: '1001' }],
    user_campaigns: [],
    id_user_campaign_selected: null,
    user_reward_campaign: {},
    user_firebase_document: `user-${id}`,
    user_firebase_document_ranking_areas: [],
    ...record,
  },
})

export const createUsers = ({ aurora, norte }: ReturnType<typeof createCompanies>) => ({
  ana: createUser({
    id: 1,
    username: 'ana',
    name: 'Ana Ribeiro',
    document: '52998224725',
    companies: [aurora, norte],
    about: 'Works for both companies, which have different colours, menus, titles and home pages.',
    score: 1240,
    record: {
      user_client_module_items: [{ id: aurora.id, module_items: [{ permission: '1' }] }],
      user_reward_campaign: { id: 1, title: 'Summer on the shelf' },
    },
  }),
  bruno: createUser({
    id: 2,
    username: 'bruno',
    name: 'Bruno Costa',
    document: '11144477735',
    companies: [aurora],
    about: 'Works for Aurora Foods only, and uses the client in Portuguese.',
    record: { id_user_language_selected: languageIds.portuguese },
  }),
  diego: createUser({
    id: 3,
    username: 'diego',
    name: 'Diego Alves',
    document: '39053344705',
    companies: [aurora],
    banners: 'welcome',
    about: 'Has to accept the terms and conditions, and then sees two welcome banners.',
    record: { accept_terms_and_conditions: null },
  }),
  elisa: createUser({
    id: 4,
    username: 'elisa',
    name: 'Elisa Moreau',
    document: '86288366757',
    companies: [aurora],
    about: 'Has to accept the cookie policy.',
    record: { accept_cookies_policy: false },
  }),
  fabio: createUser({
    id: 5,
    username: 'fabio',
    name: 'Fábio Nunes',
    document: '15350946056',
    companies: [aurora],
    about: 'Has to answer two surveys before he can do anything else.',
    record: { has_mandatory_surveys: true },
  }),
  gisele: createUser({
    id: 6,
    username: 'gisele',
    name: 'Gisele Pinto',
    document: '45317828791',
    companies: [aurora],
    banners: 'accessEnded',
    about: 'Sees a banner that her access has ended, and can only sign out.',
  }),
  hugo: createUser({
    id: 7,
    username: 'hugo',
    name: 'Hugo Sanches',
    document: '71428793860',
    companies: [norte],
    password: defaultPassword,
    lacksTraining: true,
    about: 'Still has the initial password, and has to set a new one.',
  }),
})
