import type { ImageVariant } from '@/api/records'
import type { TrailRecord } from '@/api/trails'

/** The address of the first variant that the record has, in the order wanted. */
export const findPicture = (images: ImageVariant[] | null | undefined, ...variants: string[]) =>
  variants
    .map((variant) => images?.find(({ name, image_name }) => (name || image_name) === variant))
    .map((entry) => entry?.image_url || entry?.image)
    .find(Boolean)

/** A record with a single picture, in the form of those with several. */
export const asPicture = (image_url: string | null | undefined): ImageVariant[] => (image_url ? [{ name: 'small', image_url }] : [])

/** A trail has one picture, or several renditions of it. */
export const trailPictures = ({ image, trail_images }: TrailRecord) => (image ? asPicture(image) : trail_images)
