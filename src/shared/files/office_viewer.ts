import { settings } from '@/core/settings'

/** Page of the outside viewer that shows an office document. */
export const officeViewer = (file: string, options: Record<string, string> = {}) =>
  `${settings.officeViewer}?${[['src', file], ...Object.entries(options)].map(([name, value]) => `${name}=${encodeURIComponent(value!)}`).join('&')}`
