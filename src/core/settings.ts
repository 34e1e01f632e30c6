import type { Settings } from './settings_table'

declare const __SETTINGS__: Settings

/** The build settings; vite.config.ts checks them and writes them in. */
export const settings: Settings = __SETTINGS__
