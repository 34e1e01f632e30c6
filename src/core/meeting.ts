import { loadScript } from './load_script'
import { settings } from './settings'

let script: Promise<void> | undefined

/** Loads the meeting service's script, once for the life of the page: a failure stays one. */
export function jitsi() {
  script ??= settings.meetingScript ? loadScript(settings.meetingScript) : Promise.reject(new Error('No meeting service is set'))
  return script
}
