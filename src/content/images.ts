import type { ImageVariant } from '@/api/records'
import type { TrailRecord } from '@/api/trails'

/** Returns the URL of an image. The first of the sizes in `variantNames` (such as "small") that exists is used. */
export const findImageUrl = (images: ImageVariant[] | null | undefined, ...variantNames: string[]) =>
  variantNames
    .map((variantName) => images?.find(({ name, image_name }) => (name || image_name) === variantName))
    .map((entry) => entry?.image_url || entry?.image)
    .find(Boolean)

/** Converts a single image URL to a list of image sizes. */
export const toImageVariants = (image_url: string | null | undefined): ImageVariant[] =>
  image_url ? [{ name: 'small', image_url }] : []

/** Returns the image of a learning trail in all sizes. Some endpoints send only one size. */
export const getLearningTrailImages = ({ image, trail_images }: TrailRecord) =>
  image ? toImageVariants(image) : trail_images
