import type { FormOptionLists } from '@/core/state/modules/persisted'
import { countries } from './countries'

/** Returns the options of a select field. The user sees the `label`, and the client sends the `value`. */
const createOptions = <Fields extends object>(...rows: [label: string, otherFields?: Fields][]) =>
  rows.map(([label, otherFields], index) => ({ id: index + 1, value: index + 1, label, ...otherFields }))

/** The ids of the training areas. Each course, event or file belongs to one area. */
export const trainingAreaIds = { food: 1, sales: 2, technology: 3, people: 4 }

const createTagFields = (area: number, background_color: string, icon = '') => ({
  areas: [{ id: area }],
  is_featured: Boolean(icon),
  icon,
  background_color,
  text_color: '#ffffff',
})

/** Returns the options of all forms and filters of the client. */
export const createFormOptionLists = (): Omit<FormOptionLists, 'library_file_extensions'> & {
  library_file_extensions: string[]
} => ({
  country_areas: createOptions(['Food safety'], ['Sales'], ['Technology'], ['People']).map((area) => ({
    ...area,
    country: countries.brazil.id,
  })),
  tags: createOptions(
    ['Hygiene', createTagFields(trainingAreaIds.food, '#0f7a6c', 'fal fa-tint')],
    ['Cold chain', createTagFields(trainingAreaIds.food, '#2a6f97')],
    ['Customers', createTagFields(trainingAreaIds.sales, '#b3591c', 'fal fa-comments')],
    ['Networks', createTagFields(trainingAreaIds.technology, '#14357d', 'fal fa-wifi')],
    ['Leadership', createTagFields(trainingAreaIds.people, '#6d4aa1', 'fal fa-users')],
  ),
  groups_user: createOptions(['New colleagues', { qty_members: 24 }], ['Shop managers', { qty_members: 12 }]),
  group_users_labels: createOptions(['Region'], ['Function']),
  genders: createOptions(...['female', 'male', 'undefined'].map((slug): [string, object] => [slug, { slug }])),
  marital_status: createOptions(
    ...['single', 'married', 'divorced', 'widowed'].map((slug): [string, object] => [slug, { slug }]),
  ),
  countries: Object.values(countries).map(({ id, name, code }) => ({ id, value: id, name, label: code })),
  faq_categories: createOptions(['Access'], ['Courses'], ['Points']),
  library_file_categories: createOptions(
    ['Guides', { icon: 'fal fa-book-open', is_featured: true }],
    ['Forms', { icon: 'fal fa-clipboard-list', is_featured: true }],
    ['Recordings', { icon: 'fal fa-headphones', is_featured: true }],
    ['Archive', { icon: 'fal fa-archive', is_featured: false }],
  ),
  library_file_extensions: ['pdf', 'docx', 'xlsx', 'pptx', 'mp4', 'mp3', 'zip'],
  reward_categories: createOptions(['Experiences'], ['For the home'], ['Vouchers']).map((category) => ({
    ...category,
    title: category.label,
  })),
  reward_departments: createOptions(['Sales'], ['Service']),
  reward_levels: createOptions(['follower'], ['creator'], ['influencer']),
})
