import type { ImageVariant } from '@/api/records'
import type { TrailRecord } from '@/api/trails'

/** Returns the URL of the first variant that exists. The variants are sizes, such as "small" or "original". */
export function findImageUrl(images: ImageVariant[] | null | undefined, ...variantNames: string[]) {
  for (const variantName of variantNames) {
    const variant = images?.find(({ name, image_name }) => (name || image_name) === variantName)
    const url = variant?.image_url || variant?.image
    if (url) return url
  }
  return undefined
}

/** Converts a single image URL to a list of image sizes. */
export const toImageVariants = (image_url: string | null | undefined): ImageVariant[] =>
  image_url ? [{ name: 'small', image_url }] : []

/** Returns the image of a learning trail in all sizes. Some endpoints send only one size. */
export const getLearningTrailImages = ({ image, trail_images }: TrailRecord) =>
  image ? toImageVariants(image) : trail_images
