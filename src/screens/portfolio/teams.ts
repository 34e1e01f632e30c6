import type { PublicBanner } from '@/api/portfolio'
import { settings } from '@/core/settings'

interface Team {
  /** The tenant's slug in the build's settings. */
  client: string
  members: {
    name: string
    /** Under `public/team`. */
    img: string
    description: string
  }[]
  /** Under `public/team/banner`; they lead nowhere. */
  banners: Pick<PublicBanner, 'image_desktop' | 'image_mobile'>[]
}

/** The instructors that a tenant's build presents. */
export const teams: Team[] = []

export const ownTeam = () => teams.find(({ client }) => client === settings.tenantSlug)
