import { expect, type Page, test as base } from '@playwright/test'
import { openAcademy } from '../demo/academy'

export { expect }

/** Each test has an academy of its own, with its state within reach: `academy.users`, `academy.received`, `academy.fail(…)`. */
export const test = base.extend<{ academy: Awaited<ReturnType<typeof openAcademy>> }>({
  academy: async ({}, use) => {
    const academy = await openAcademy({ client: process.env.CLIENT })
    // No question about cookies before the sign-in, but in the tests that are about it.
    academy.login.cookies_type = 'onetrust'
    await use(academy)
    await academy.close()
  },
  baseURL: ({ academy }, use) => use(academy.url),
})

/** Signs in through the form, and waits for the landing page. */
export async function signIn(page: Page, user = 'ana', password = 'academy') {
  await page.goto('/')
  await page.getByLabel('User').fill(user)
  await page.getByLabel('Password', { exact: true }).fill(password)
  await page.getByRole('button', { name: 'Sign in', exact: true }).click()
  await expect(page).not.toHaveURL(/#\/$/)
}
