import { Hono } from 'hono'
import type { Banner } from '@/api/banners'
import { homeBannerImages, listBannerImages } from '../assets'
import { accessEndedBanner, welcomeBanners } from '../data/banners'
import type { DemoUser } from '../data/users'
import { getRequestBody, getSignedInUser } from '../http'

const [home1, home2, home3] = homeBannerImages
const [list1, list2, list3] = listBannerImages

const createBanner = (id: number, { desktop, phone }: (typeof homeBannerImages)[number], url = ''): Banner => ({
  id,
  url,
  image_desktop_original: desktop,
  image_mobile_original: phone,
})

/**
 * Functions that return the banners at the top of a page, by the page's number in the API. The home
 * page has the number 4.
 */
const bannersBySection: Record<string, (clientUrl: string) => Banner[]> = {
  1: (clientUrl) => [createBanner(11, list1, `${clientUrl}/online-courses/12`), createBanner(12, list2)],
  2: () => [createBanner(21, list2)],
  3: () => [createBanner(31, list3)],
  4: (clientUrl) => [
    createBanner(41, home1, `${clientUrl}/online-courses`),
    createBanner(42, home2, `${clientUrl}/trails`),
    createBanner(43, home3, 'https://example.com/'),
  ],
  7: () => [createBanner(71, list3)],
  10: () => [createBanner(101, list3)],
}

const welcomeBannersByType = { welcome: welcomeBanners, accessEnded: [accessEndedBanner], none: [] }

/** The banners at the top of pages, and the welcome banners that users see after the sign-in. */
export function createBannerRoutes(): Hono {
  const confirmedIds = new Map<DemoUser, unknown[]>()

  return new Hono()
    .get('/zandrel_banners/banners/get_banner_by_type/', (context) => {
      const getBanners = bannersBySection[context.req.query('banner_type') ?? '']
      return context.json(getBanners?.(new URL(context.req.url).origin) ?? [])
    })
    .get('/zandrel_banners_welcome/banners_welcome/', (context) => {
      const user = getSignedInUser(context)
      return context.json(
        welcomeBannersByType[user.banners ?? 'none'].filter(({ id }) => !confirmedIds.get(user)?.includes(id)),
      )
    })
    .post('/zandrel_banners_welcome/banners_welcome_visualization/user_accept_visualization_of_banner/', (context) => {
      const user = getSignedInUser(context)
      confirmedIds.set(user, [
        ...(confirmedIds.get(user) ?? []),
        getRequestBody<{ banner_id: number }>(context).banner_id,
      ])
      return context.json({})
    })
}
