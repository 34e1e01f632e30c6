import type { PointsItemRecord, SaleProductsReply } from '@/api/reward_reports'
import type { NamedRecord } from '@/api/records'
import { rewardImages } from '../assets'

// Participants of the rewards programme get points if they report sales or upload photos.

const createPointsItems = (...rows: [title: string, points: number, image?: string][]): PointsItemRecord[] =>
  rows.map(([title, points, image = ''], index) => ({ id: index + 1, title, image, points, points_original: points }))

/** The types of photos that users can upload. */
export const photoReportTypes = createPointsItems(
  ['Shelf with our products', 20],
  ['Window with our poster', 35],
  ['Stand at the entrance', 50],
)

/** The table of points in the rewards programme: for sold products, photos, courses and webinars. */
export const rewardsProgrammePoints: SaleProductsReply = {
  sales_points: createPointsItems(['Velluto 3', 10], ['Velluto 5', 25], ['Velluto 7', 45]),
  brands: createPointsItems(['Sonata', 5, rewardImages.headphones], ['Passo', 3, rewardImages.watch], ['Any other', 0]),
  sale_product_types: createPointsItems(['Headphones', 5], ['Watch', 7], ['Accessory', 0]),
  upload_file_types: photoReportTypes,
  mystery_shopper_points: createPointsItems(['Our products recommended first', 60]),
  training_points: createPointsItems(['Each finished course', 15]),
  training_kpi: createPointsItems(['All courses of a quarter', 80]),
  training_non_kpi: createPointsItems(['Courses by choice', 5]),
  webcasts: createPointsItems(['Each webinar attended', 30]),
}

interface Retailer extends NamedRecord {
  stores: NamedRecord[]
}

export const retailers: Retailer[] = [
  {
    id: 1,
    name: 'Casa Clara',
    stores: [
      { id: 11, name: 'Casa Clara, Paulista' },
      { id: 12, name: 'Casa Clara, Santos' },
    ],
  },
  {
    id: 2,
    name: 'Mercado Vivo',
    stores: [
      { id: 21, name: 'Mercado Vivo, Copacabana' },
      { id: 22, name: 'Mercado Vivo, Niterói' },
    ],
  },
  { id: 3, name: 'Tech Norte', stores: [] },
]
