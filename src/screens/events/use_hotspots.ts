import { onBeforeUnmount, ref, watch } from 'vue'
import type { LoungeTemplateRecord } from '@/api/events'
import { t } from '@/texts'
import { showNotice } from '@/core/notify'

export const hotspots = ['intro', 'watch', 'material', 'exit'] as const
export type Hotspot = (typeof hotspots)[number]
type Positions = Partial<Record<Hotspot, string>>

/** Where the picture of a lounge can be pressed in a window of this size. What has no position for it stays where it was. */
function placeHotspots(template: LoungeTemplateRecord, width: number, height: number, before: Positions): Positions {
  if (height > width) return {}
  const suffix = width >= 768 && width <= 1180 && height > 600 ? '_small' : ''
  return Object.fromEntries(hotspots.map((name) => [name, template[`btn_${name}_position${suffix}`] || before[name]]))
}

const askToTurn = () => showNotice('info', t('rotate_device_for_better_experience'), {
  type: 'warning', icon: 'far fa-sync', position: 'top', progress: true, textColor: 'white', badgeStyle: 'display: none',
  actions: [{ 'icon': 'fal fa-times', 'color': 'white', 'round': true, 'aria-label': t('close') }],
})

/** Follows the window. An upright one shows too little of the picture, and says so until something is pressed: what opens lies below the notice. */
export function useHotspots(template: () => LoungeTemplateRecord | null | undefined) {
  const positions = ref<Positions>({})
  let hideNotice = () => {}
  const onPress = () => hideNotice()

  function onResize() {
    const shown = template()
    if (!shown) return
    positions.value = placeHotspots(shown, window.innerWidth, window.innerHeight, positions.value)
    hideNotice()
    if (window.innerHeight > window.innerWidth) hideNotice = askToTurn()
  }

  watch(template, onResize, { immediate: true })
  window.addEventListener('resize', onResize)
  window.addEventListener('click', onPress)
  onBeforeUnmount(() => {
    window.removeEventListener('resize', onResize)
    window.removeEventListener('click', onPress)
    hideNotice()
  })
  return positions
}
