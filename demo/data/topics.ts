import { trainingAreaIds } from './form_options'

const { food, sales, technology, people } = trainingAreaIds

/** The area id and tag id of each topic. Courses and events get the area, the tag and the image of their topic. */
export const areaAndTagIdsByTopic = {
  cold_chain: [food, 2],
  food_hygiene: [food, 1],
  nutrition: [food],
  logistics: [food, 2],
  quality: [food, 1],
  sustainability: [food],
  customer_service: [sales, 3],
  sales: [sales, 3],
  finance: [sales],
  cyber_security: [technology],
  data_analysis: [technology],
  innovation: [technology],
  networks: [technology, 4],
  fibre_installation: [technology, 4],
  leadership: [people, 5],
  communication: [people, 5],
  diversity: [people, 5],
  time_management: [people],
  first_days: [people],
  ethics: [people],
  workplace_safety: [people],
  first_aid: [people],
  wellbeing: [people],
  driving: [people],
} satisfies Record<string, [area: number, tag?: number]>

export type ContentTopic = keyof typeof areaAndTagIdsByTopic
