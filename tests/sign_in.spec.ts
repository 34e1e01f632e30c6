import { expect, signIn, test } from './fixtures'

test('a learner signs in', { tag: '@phone' }, async ({ page }) => {
  await signIn(page)
  await expect(page).toHaveURL(/#\/home$/)
})
