import { $http } from '@/core/http'
import type { Id } from './records'

// The programme in which learners earn points, and what these buy.

export interface RewardRecord {
  id: number
  title: string
  /** The supplier's. */
  suplyer_name: string
  /** In points: a number with decimals, as text. */
  price: string
  reward_image: string | null
  /** The first one is the reward's own. */
  categories: Id[]
}

export interface CampaignRecord {
  id: number
  title: string
  /** 1 active, 4 previous. */
  status: number
  /** Wide, for desktops. */
  image_banner: string
  image: string
  start_date: string
  end_date: string
  /** A page of its own; empty where it has none. */
  campaign_url: string | null
}

const read = async <T>(path: string) => (await $http.get<T>(path)).data

/** Whether the learner has finished the training that the programme asks for. */
export const mayRedeem = async () => (await read<{ allowed_to_redeem: boolean }>('/webservices/appvrx/check_special_training/')).allowed_to_redeem

export const readFeaturedRewards = () => read<RewardRecord[]>('/zandrel_rewards/featured/')

/** Of every status. */
export const readCampaigns = () => read<CampaignRecord[]>('/zandrel_rewards/campaigns/')
