import { ref, watch } from 'vue'
import { attempt } from '@/core/attempt'
import { adjustColourForContrast } from '@/core/brand_colours'

const black = '#000000'

/** Returns the main colour of an image, dark enough for white text. Without an image, returns black. */
export function useDominantColour(getImageUrl: () => string | undefined) {
  // Start with black, because the white text is visible before the image has loaded.
  const colour = ref(black)
  watch(
    getImageUrl,
    async (url) => {
      if (!url) {
        colour.value = black
        return
      }
      await attempt(async () => {
        const { Vibrant } = await import('node-vibrant/browser')
        const { DarkVibrant } = await Vibrant.from(url).getPalette()
        // Ignore the colour if the image has changed in the meantime.
        if (url === getImageUrl() && DarkVibrant) colour.value = adjustColourForContrast('#ffffff', DarkVibrant.hex, -5)
      })
    },
    { immediate: true },
  )
  return colour
}
