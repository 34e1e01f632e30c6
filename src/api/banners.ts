import { $http } from '@/core/http'
import type { Id } from './records'

export interface Banner {
  id: number
  image_desktop_original: string
  image_mobile_original: string
  /** URL of the page that opens after a click on the banner. May be empty. */
  url: string
}

export interface WelcomeBanner {
  id: Id
  title: string
  content: string
  banner_welcome_images?: { name: string; image_url: string }[] | null
  banner_welcome_type_slug: string
  start_date: string
  end_date: string
}

export const readBanners = (banner_type: number) =>
  $http.list<Banner>('/zandrel_banners/banners/get_banner_by_type/', { params: { banner_type } })

/**
 * Returns the banners for the signed-in user. During the sign-in, pass the new access token, which
 * is not in the store yet.
 */
export const readWelcomeBanners = (accessToken?: string) =>
  $http.list<WelcomeBanner>('/zandrel_banners_welcome/banners_welcome/', { accessToken })

/** Tells the server that the user has seen the banner. */
export const markWelcomeBannerAsSeen = (banner_id: Id) =>
  $http.post('/zandrel_banners_welcome/banners_welcome_visualization/user_accept_visualization_of_banner/', {
    banner_id,
  })
