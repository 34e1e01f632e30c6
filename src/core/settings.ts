import type { Settings } from './settings_table'

declare const __SETTINGS__: Settings

/** The build settings; vite.config.ts checks them and writes them in. */
export const settings: Settings = __SETTINGS__

/** Built for the demo academy, which serves the client itself and stands in for the outside services. */
export const isAcademy = !settings.apiAddress
