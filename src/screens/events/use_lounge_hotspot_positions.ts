import { onBeforeUnmount, ref, watch } from 'vue'
import type { LoungeTemplateRecord } from '@/api/events'
import { t } from '@/texts'
import { showNotification } from '@/core/notify'

/** The clickable areas in the image of a webinar's lounge. Each one opens a dialog, and "exit" leaves the lounge. */
export const loungeHotspotNames = ['intro', 'watch', 'material', 'exit'] as const
export type LoungeHotspotName = (typeof loungeHotspotNames)[number]

/** The CSS position of each hotspot, such as "grid-area: 4 / 2 / 10 / 4". */
type HotspotPositions = Partial<Record<LoungeHotspotName, string>>

/**
 * Returns the positions of the hotspots for the size of the window. Updates them when the window is resized.
 * In portrait orientation, there are no hotspots, and a notification asks the user to rotate the device.
 */
export function useLoungeHotspotPositions(getTemplate: () => LoungeTemplateRecord) {
  const positions = ref<HotspotPositions>({})
  let closeNotification: (() => void) | undefined

  function update() {
    closeNotification?.()
    const isPortrait = window.innerHeight > window.innerWidth
    if (isPortrait) {
      positions.value = {}
      closeNotification = showRotateNotification()
    } else {
      positions.value = getLandscapePositions(getTemplate(), positions.value)
    }
  }
  /** Any click closes the notification, because it could cover a dialog that the click opens. */
  const handleClick = () => closeNotification?.()

  watch(getTemplate, update, { immediate: true })
  window.addEventListener('resize', update)
  window.addEventListener('click', handleClick)
  onBeforeUnmount(() => {
    window.removeEventListener('resize', update)
    window.removeEventListener('click', handleClick)
    closeNotification?.()
  })
  return positions
}

function getLandscapePositions(template: LoungeTemplateRecord, previousPositions: HotspotPositions): HotspotPositions {
  const { innerWidth: width, innerHeight: height } = window
  const isTablet = width >= 768 && width <= 1180 && height > 600
  // The server's fields are `btn_intro_position`, `btn_intro_position_small` (for tablets), and so on.
  const suffix = isTablet ? '_small' : ''
  const positions: HotspotPositions = {}
  for (const name of loungeHotspotNames) {
    // If the template has no position for this window size, the hotspot keeps its previous position.
    positions[name] = template[`btn_${name}_position${suffix}`] || previousPositions[name]
  }
  return positions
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
