import { ref, watch } from 'vue'
import { logFailure } from '@/core/reporting/log_failure'

const black = '0, 0, 0'

/** The dark, strong colour of a picture, as "r, g, b"; black without a picture. It keeps the last one when a picture can't be read. */
export function useCoverColour(picture: () => string | undefined) {
  const colour = ref<string>()
  watch(picture, async (address) => {
    if (!address) return (colour.value = black)
    try {
      const { Vibrant } = await import('node-vibrant/browser')
      const { DarkVibrant } = await Vibrant.from(address).getPalette()
      if (address === picture() && DarkVibrant) colour.value = DarkVibrant.rgb.map(Math.round).join(', ')
    } catch (error) {
      logFailure(error)
    }
  }, { immediate: true })
  return colour
}
