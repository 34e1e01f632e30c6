import type Plyr from 'plyr'
import { watch } from 'vue'
import { getPlyrLabels } from './plyr_options'

/**
 * Plyr reads its labels only once. If the language changes later, for example because the user has selected another one on
 * another device, this composable translates the labels of the existing controls.
 */
export function useTranslatedPlyrControls(getPlayer: () => Plyr | undefined) {
  watch(getPlyrLabels, (newLabels, oldLabels) => {
    const player = getPlayer()
    if (!player) return
    // Plyr reads `config` for the labels that it adds later. Plyr's types lack `config` and `media`.
    const { config, media } = player as unknown as { config: { i18n: object }; media: HTMLElement }
    Object.assign(config.i18n, newLabels)
    // With this event, Plyr updates the position that screen readers read out.
    media.dispatchEvent(new Event('timeupdate'))

    const names = Object.keys(newLabels) as (keyof typeof newLabels)[]
    const newTexts = new Map(names.map((name) => [oldLabels[name], newLabels[name]]))
    const elementsWithoutSubtitles = player.elements.container!.querySelectorAll(':not(.plyr__captions *)')
    for (const element of elementsWithoutSubtitles) {
      for (const node of [element.getAttributeNode('aria-label'), ...element.childNodes]) {
        const newText = newTexts.get(node?.nodeValue ?? '')
        if (newText) node!.nodeValue = newText
      }
    }
  })
}
