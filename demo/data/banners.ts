import type { WelcomeBanner } from '@/api/banners'

const period = { start_date: '2024-01-01T00:00:00Z', end_date: '2034-01-01T00:00:00Z' }

/** Banners that new users see after the sign-in. */
export const welcomeBanners: WelcomeBanner[] = [
  {
    id: 1,
    title: 'Welcome to the academy',
    content:
      '<p>New courses every month, made by the people who do the job. <b>Begin with your first ten days.</b></p>',
    banner_welcome_images: [{ name: 'original_desktop', image_url: '/media/news/new_office.webp' }],
    banner_welcome_type_slug: 'just_confirm',
    ...period,
  },
  {
    id: 2,
    title: 'Safety week',
    content: '<p>Three short films, one question a day. Whoever answers all of them gets 100 points.</p>',
    banner_welcome_images: [],
    banner_welcome_type_slug: 'just_confirm',
    ...period,
  },
]

/** A banner for users whose access has ended. They can only sign out. */
export const accessEndedBanner: WelcomeBanner = {
  id: 3,
  title: 'Your access has been paused',
  content: '<p>Your contract has ended. Please talk to your team lead if you need your certificates.</p>',
  banner_welcome_images: [],
  banner_welcome_type_slug: 'user_logout',
  ...period,
}
