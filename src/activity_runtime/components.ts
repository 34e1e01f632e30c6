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

const game: ActivityComponent = { load: () => import('./games/Game.vue') }
const gameInFrame: ActivityComponent = { ...game, size: 'container-game' }

const test: ActivityComponent = { load: () => import('./assessments/Test.vue'), size: 'container-test' }
const generalTest: ActivityComponent = { load: () => import('./assessments/GeneralTest.vue'), size: 'container-test' }

const frame: ActivityComponent = { load: () => import('./players/FramePlayer.vue'), size: 'container-activity' }

export const activityComponents: Record<string, ActivityComponent | undefined> = {
  video: { load: () => import('./players/VideoPlayer.vue'), size: 'container-activity' },
  audio: { load: () => import('./players/AudioPlayer.vue'), size: 'container-activity' },
  youtube: { load: () => import('./players/YouTubePlayer.vue'), size: 'container-activity' },
  vimeo: { load: () => import('./players/VimeoPlayer.vue'), size: 'container-activity' },
  pdf: { load: () => import('./players/PdfPlayer.vue'), size: 'container-activity' },
  flash: frame,
  html: frame,
  linkedin_slidshare: frame,
  ppt: frame,
  scorm: frame,
  scorm_cloud: { load: frame.load },
  drag_and_drop: gameInFrame,
  drag_the_words: gameInFrame,
  enigma: gameInFrame,
  fill_in_the_blanks: gameInFrame,
  find_the_pairs: game,
  find_the_words: gameInFrame,
  flashcards: gameInFrame,
  this_or_that: game,
  true_or_false: gameInFrame,
  block_test: test,
  conventional_test: test,
  restart_test: test,
  evaluated_quiz: test,
  unevaluated_quiz: test,
  block_general_test: generalTest,
  restart_general_test: generalTest,
  reaction_evaluation: { load: () => import('./assessments/Reaction.vue'), size: 'container-test' },
}
