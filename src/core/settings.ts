import type { Settings } from './settings_table'

declare const __SETTINGS__: Settings

/** The build settings; vite.config.ts checks them and writes them in. */
export const settings: Settings = __SETTINGS__

declare global {
  /**
   * Built for the demo academy, which serves the client itself and stands in for the outside services. Written in by its
   * name: the parts of the academy's that stand behind it are left out of other builds.
   */
  const __ACADEMY__: boolean
}
