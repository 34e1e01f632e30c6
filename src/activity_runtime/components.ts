import type { Component } from 'vue'

/**
 * What shows an activity, by its `type_slug`; each is loaded when it is first opened.
 *
 * Every component takes `activity` (the record, read-only) and `type` (its slug), and is mounted afresh for
 * each `uid`. Players report through `progress.ts`; assessments and games ask for the reload themselves.
 */
export interface ActivityComponent {
  load: () => Promise<{ default: Component }>
  /** How much of the page it takes; none for those that size themselves. */
  size?: 'container-activity' | 'container-test' | 'container-game'
}

export const activityComponents: Record<string, ActivityComponent | undefined> = {
  video: { load: () => import('./players/VideoPlayer.vue'), size: 'container-activity' },
}
