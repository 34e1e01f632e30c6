import type { Plugin } from 'vite'
export const preloadFirstScreen = (): Plugin => ({ name: 'preload-first-screen' })
