import { Hono } from 'hono'
import type { Banner } from '@/api/banners'

const banner = (id: number, picture: string, url = ''): Banner => ({
  id, url, image_desktop_original: `/media/banners/${picture}.webp`, image_mobile_original: `/media/banners/phone/${picture}.webp`,
})

/** By the section's number; 4 is the home page. */
const ofSection: Record<string, (ownAddress: string) => Banner[]> = {
  1: (own) => [banner(11, 'list_1', `${own}/online-courses/12`), banner(12, 'list_2')],
  2: () => [banner(21, 'list_2')],
  3: () => [banner(31, 'list_3')],
  4: (own) => [banner(41, 'home_1', `${own}/online-courses`), banner(42, 'home_2', `${own}/trails`), banner(43, 'home_3', 'https://example.com/')],
  7: () => [banner(71, 'list_3')],
  10: () => [banner(101, 'list_3')],
}

/** Pictures that lead to something, at the top of pages. */
export const banners = () => new Hono()
  .get('/zandrel_banners/banners/get_banner_by_type/', ({ req, json }) => json(ofSection[req.query('banner_type') ?? '']?.(new URL(req.url).origin) ?? []))
