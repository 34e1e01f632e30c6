import { $http } from '@/core/http'

export interface Banner {
  id: number
  image_desktop_original: string
  image_mobile_original: string
  /** Where a click leads; may be empty. */
  url: string
}

export const readBanners = async (banner_type: number) =>
  (await $http.get<Banner[]>('/zandrel_banners/banners/get_banner_by_type/', { params: { banner_type } })).data
