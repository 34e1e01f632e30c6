import dayjs from 'dayjs'
import type { CampaignRecord, RewardRecord } from '@/api/rewards'
import { campaignPictures, rewardPicture } from '../assets'

/** What points buy; the categories stand among the lists to choose from. */
export interface AcademyReward extends RewardRecord {
  /** Shown on the home page. */
  is_featured: boolean
}

type Row = [picture: keyof typeof rewardPicture | null, title: string, suplyer_name: string, category: number, price: string, is_featured?: true]

const rows: Row[] = [
  ['headphones', 'Quiet headphones', 'Sonata', 2, '1200.00', true],
  ['cinema', 'Two cinema seats', 'Cine Aurora', 1, '350.00', true],
  ['coffee', 'A month of coffee', 'Torra Clara', 3, '180.50', true],
  ['bicycle', 'City bicycle', 'Pedal', 2, '4800.00', true],
  ['backpack', 'Hiking backpack', 'Serra', 2, '900.00'],
  ['voucher', 'Shopping voucher', 'Mercado Vivo', 3, '500.00'],
  ['watch', 'Running watch', 'Passo', 2, '2300.00'],
  ['plant', 'A tree of your own', 'Mata Nova', 1, '1.00'],
]

export const createRewards = (): AcademyReward[] => rows.map(([picture, title, suplyer_name, category, price, is_featured = false], index) => ({
  id: index + 1, title, suplyer_name, categories: [category], price, is_featured, reward_image: picture && rewardPicture[picture],
}))

const daysFromNow = (days: number) => dayjs().startOf('day').add(days, 'day').toISOString()

export const createCampaigns = (): CampaignRecord[] => [
  { id: 1, title: 'Summer on the shelf', status: 1, start_date: daysFromNow(-20), end_date: daysFromNow(40), campaign_url: null, ...campaignPictures.summer },
  { id: 2, title: 'The best shelf wins', status: 1, start_date: daysFromNow(-5), end_date: daysFromNow(25), campaign_url: 'https://example.com/', ...campaignPictures.best_shelf },
  { id: 3, title: 'Winter warmers', status: 4, start_date: daysFromNow(-190), end_date: daysFromNow(-100), campaign_url: null, ...campaignPictures.winter },
]
