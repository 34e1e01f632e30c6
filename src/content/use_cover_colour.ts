import { ref, watch } from 'vue'
import { attempt } from '@/core/attempt'
import { readableOn } from '@/core/brand_colours'

const black = '#000000'

/**
 * The dark, strong colour of a picture, dark enough for white text on it; black without a picture. When it can't be
 * read, the last colour stays.
 */
export function useCoverColour(picture: () => string | undefined) {
  // Text stands on it, also before the first colour is known.
  const colour = ref(black)
  watch(picture, async (address) => {
    if (!address) return (colour.value = black)
    await attempt(async () => {
      const { Vibrant } = await import('node-vibrant/browser')
      const { DarkVibrant } = await Vibrant.from(address).getPalette()
      if (address === picture() && DarkVibrant) colour.value = readableOn('#ffffff', DarkVibrant.hex, -5)
    })
  }, { immediate: true })
  return colour
}
