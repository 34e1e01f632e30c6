import AxeBuilder from '@axe-core/playwright'
import type { Page } from '@playwright/test'
import { enter, expect, test } from './fixtures'

interface Screen {
  path: string
  /** What is there when the screen stands. */
  shows: string | RegExp
  /** Opens something on it, and says what is there then. */
  open?: (page: Page, isMobile: boolean) => Promise<unknown>
}

const press = (name: string | RegExp) => (page: Page) => page.getByRole('button', { name }).first().click()

/** What a learner meets. A new screen is a row. */
const screens: Record<string, Screen> = {
  'course list': { path: '/online-courses', shows: 'Working at height' },
  'search': { path: '/online-courses', shows: 'Working at height', open: press('Search') },
  'notifications': { path: '/online-courses', shows: 'Working at height', open: press(/^Notifications/) },
  'user area': { path: '/online-courses', shows: 'Working at height', open: press('User area') },
  'reviews': { path: '/online-courses', shows: 'Working at height', open: press(/^Reviews/) },
  'finished course': { path: '/online-courses/1', shows: 'How were your first days?' },
  'certificate': { path: '/online-courses/1', shows: 'How were your first days?', open: press('Show certificate') },
  'material': { path: '/online-courses/1', shows: 'How were your first days?', open: press('Food hygiene at a glance') },
  'course to enrol in': { path: '/online-courses/2', shows: 'Wet floors' },
  'trail list': { path: '/trails', shows: 'A store without waste' },
  'film': { path: '/courses/3/activities/1', shows: 'In practice' },
  'document': { path: '/courses/15/activities/1', shows: 'What a clean cut sounds like' },
  'test': { path: '/courses/5/activities/1', shows: 'Start test' },
  'questions': { path: '/courses/5/activities/1', shows: 'Start test', open: press('Start test') },
  'game': { path: '/courses/6/activities/1', shows: 'Play' },
  'words to drag': { path: '/courses/6/activities/1', shows: 'Play', open: press('Play') },
}

/** Everything that moves has come to rest, apart from what never does. */
const rest = (page: Page) => page.waitForFunction(() =>
  document.getAnimations().every((animation) => animation.playState !== 'running' || animation.effect?.getComputedTiming().endTime === Infinity))

for (const [firm, colour] of [['yellow', '#ffd94a'], ['near-black', '#0a0a12']] as const) {
  test(`every screen can be read in a ${firm} firm’s colours`, { tag: '@phone' }, async ({ page, academy, isMobile }) => {
    test.slow()
    Object.assign(academy.firms.aurora.colors, { primary: colour, secondary: colour, tertiary: colour })
    await enter(page, academy, '/about')
    for (const [name, { path, shows, open }] of Object.entries(screens)) {
      await test.step(name, async () => {
        await page.goto('/#/about')
        await page.goto(`/#${path}`)
        await expect(page.getByText(shows).first()).toBeVisible()
        await open?.(page, isMobile)
        await rest(page)
        const { violations } = await new AxeBuilder({ page }).analyze()
        const faults = violations.filter(({ impact }) => impact === 'serious' || impact === 'critical')
          .flatMap(({ id, nodes }) => nodes.map(({ html, failureSummary }) => `${id}: ${html}\n${failureSummary}`))
        expect.soft(faults, name).toEqual([])
      })
    }
  })
}
