import type { App } from 'vue'
import type { RouteLocationRaw, Router } from 'vue-router'

export interface BootContext {
  application: App
  router: Router
  /** Leaves the page instead of mounting: an address of the web, or a route of this application. */
  redirect: (target: RouteLocationRaw) => void
}

export type BootStep = (context: BootContext) => unknown

interface Browser {
  go: (address: string) => void
  reload: () => void
}

const browser: Browser = {
  go: (address) => { window.location.href = address },
  reload: () => window.location.reload(),
}

/**
 * Runs the steps one after another; each may rely on what earlier ones installed. Tells whether the
 * application may be mounted: not after a redirect, nor after a step that failed.
 */
export async function runBootSteps(steps: BootStep[], application: App, router: Router, { go, reload } = browser): Promise<boolean> {
  let leaving = false
  const redirect = (target: RouteLocationRaw) => {
    leaving = true
    if (typeof target === 'string' && /^https?:\/\//.test(target)) return go(target)
    try {
      go(router.resolve(target).href)
    } catch {
      if (typeof target !== 'string') return
      go(target)
    }
    reload()
  }
  for (const step of steps) {
    if (leaving) return false
    try {
      await step({ application, router, redirect })
    } catch (error) {
      const address = (error as { url?: RouteLocationRaw } | undefined)?.url
      if (address) redirect(address)
      else console.error('Boot error', error)
      return false
    }
  }
  return !leaving
}
