import { setStatusBarColour } from '@/core/phone'
import { setBrandColours } from '@/core/state/modules/params'
import { selectedClient } from './selected_client'

/** The selected client's colours; the stored configuration sets the sign-in page's. */
export function applyClientColours() {
  const colours = selectedClient()?.colors
  if (!colours) return
  if (colours.primary) setStatusBarColour(colours.primary)
  setBrandColours(colours)
}
