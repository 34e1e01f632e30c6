import { setBrandColours, toHex } from '@/core/brand_colours'
import { setStatusBarColour } from '@/core/phone'
import { getter } from '@/core/state'
import { selectedClient } from './selected_client'

/** The sign-in page's colours, as the last visit left them: the page must not change colour when the configuration comes. */
export function applySignInColours() {
  const login = getter('params/login')
  if ('colors' in login) setBrandColours(login.colors)
}

/** The selected client's colours. Each new configuration sets the sign-in page's. */
export function applyClientColours() {
  const colours = selectedClient()?.colors
  if (!colours) return
  const primary = toHex(colours.primary)
  if (primary) setStatusBarColour(primary)
  setBrandColours(colours)
}
