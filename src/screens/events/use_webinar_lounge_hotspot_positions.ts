import { onBeforeUnmount, ref, watch } from 'vue'
import type { LoungeTemplateRecord } from '@/api/events'
import { t } from '@/texts'
import { showNotification } from '@/core/notify'

export const webinarLoungeHotspotNames = ['intro', 'watch', 'material', 'exit'] as const
type HotspotPositions = Partial<Record<(typeof webinarLoungeHotspotNames)[number], string>>

/**
 * Returns the CSS position of each hotspot (clickable area) in the webinar lounge. In portrait
 * orientation, there are none. If the template has no position for this window size, the hotspot
 * keeps its previous position.
 */
function getHotspotPositions(
  template: LoungeTemplateRecord,
  width: number,
  height: number,
  previousPositions: HotspotPositions,
): HotspotPositions {
  if (height > width) return {}
  const isTablet = width >= 768 && width <= 1180 && height > 600
  const suffix = isTablet ? '_small' : ''
  return Object.fromEntries(
    webinarLoungeHotspotNames.map((name) => [
      name,
      template[`btn_${name}_position${suffix}`] || previousPositions[name],
    ]),
  )
}

const showRotateNotification = () =>
  showNotification('info', t('rotate_device_for_better_experience'), {
    type: 'warning',
    icon: 'far fa-sync',
    position: 'top',
    progress: true,
    textColor: 'white',
    badgeStyle: 'display: none',
    actions: [{ icon: 'fal fa-times', color: 'white', round: true, 'aria-label': t('close') }],
  })

/**
 * Returns the positions of the webinar lounge's hotspots, and updates them when the window is
 * resized.
 * In portrait orientation, a notification asks the user to rotate the device. A click hides it, so
 * that it covers no dialog.
 */
export function useWebinarLoungeHotspotPositions(getLoungeTemplate: () => LoungeTemplateRecord | null | undefined) {
  const positions = ref<HotspotPositions>({})
  let hideNotification = () => {}
  const onClick = () => hideNotification()

  function onResize() {
    const template = getLoungeTemplate()
    if (!template) return
    positions.value = getHotspotPositions(template, window.innerWidth, window.innerHeight, positions.value)
    hideNotification()
    if (window.innerHeight > window.innerWidth) hideNotification = showRotateNotification()
  }

  watch(getLoungeTemplate, onResize, { immediate: true })
  window.addEventListener('resize', onResize)
  window.addEventListener('click', onClick)
  onBeforeUnmount(() => {
    window.removeEventListener('resize', onResize)
    window.removeEventListener('click', onClick)
    hideNotification()
  })
  return positions
}
