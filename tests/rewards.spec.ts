import type { Page } from '@playwright/test'
import { enter, expect, test } from './fixtures'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

const dot = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg=='
const addPicture = (page: Page, name: string) =>
  page.locator('input[type=file]').setInputFiles({ name, mimeType: 'image/png', buffer: Buffer.from(dot, 'base64') })

async function choose(page: Page, field: string, option: string | RegExp, place: Page | ReturnType<Page['getByRole']> = page) {
  await place.getByRole('combobox', { name: field }).click()
  await page.getByRole('option', { name: option }).click()
}

test('a reward is found, redeemed once, and its order followed; too few points buy nothing @phone', async ({ page, academy }) => {
  await enter(page, academy, '/reward-store')
  await expect(page.getByRole('status').filter({ hasText: '1-8 of 8' })).toBeVisible()
  await page.getByRole('combobox', { name: 'Search for partners' }).pressSequentially('bicy')
  await page.getByRole('option', { name: /City bicycle.*For the home.*4800.00 Points/ }).click()
  await expect(page.getByRole('heading', { name: 'City bicycle' })).toBeVisible()
  await button(page, 'Redeem now').click()
  await button(page, 'Confirm').click()
  await expect(page.getByRole('dialog')).toContainText('Not enough points to redeem the item')
  await button(page, 'Close').last().click()

  await page.goto('/#/reward-store/details/2/')
  await expect(page.getByRole('heading', { name: 'Two seats at the cinema' })).toBeVisible()
  await button(page, 'Redeem now').click()
  await button(page, 'Confirm').click()
  await expect(page.getByRole('dialog')).toContainText('Two seats at the cinema')
  // Every way out leads to the orders.
  await page.keyboard.press('Escape')
  await expect(page).toHaveURL(/profile\?tab=orders/)
  await page.getByRole('button', { name: 'Two seats at the cinema' }).click()
  await expect(page.getByRole('dialog')).toContainText('Awaiting approval')
  expect(academy.received.filter(({ path }) => path.endsWith('request_reward_order/')).map(({ path }) => path.split('/').at(-3))).toEqual(['4', '2'])
})

test('who lacks the training, or can’t be asked about it, hears so; the store keeps its order', async ({ page, academy }) => {
  academy.users.ana!.lacksTraining = true
  await enter(page, academy, '/reward-store')
  await choose(page, 'Sort by', 'Price (low to high)')
  await expect(page.getByRole('heading', { level: 3 }).first()).toHaveText('A tree planted in your name')
  await button(page, 'Vouchers').click()
  await expect(page.getByRole('status').filter({ hasText: '1-2 of 2 results' })).toBeVisible()
  await page.getByRole('button', { name: 'A month of coffee' }).click()
  await expect(page.getByRole('tooltip')).toHaveText('You must complete all required training before redeeming')

  academy.fail('check_special_training', 500)
  await page.goto('/#/reward-store/details/3/')
  await button(page, 'Redeem now').click()
  await expect(page.getByRole('tooltip')).toContainText('An unexpected error has occurred')
  await expect(page.getByRole('dialog')).toHaveCount(0)

  // The category starts afresh, but for the way from a reward.
  await page.getByRole('link', { name: 'Vouchers' }).click()
  await expect(button(page, 'Vouchers')).toHaveAttribute('aria-pressed', 'true')
  await page.goto('/#/reward-store/details/99/')
  await expect(page).toHaveURL(/#\/reward-store$/)
  await expect(button(page, 'All')).toHaveAttribute('aria-pressed', 'true')
  expect(academy.received.findLast(({ path }) => path === '/zandrel_rewards/rewards/')!.query).toEqual({ page_size: '9', page: '1', ordering: 'price' })
})

test('a sale of three products is reported with its invoices, once', async ({ page, academy }) => {
  await enter(page, academy, '/insert-sales')
  await button(page, 'Report sales').click()
  await expect(page.getByRole('combobox', { name: 'Retailer' })).toBeFocused()

  await page.getByRole('combobox', { name: 'Retailer' }).fill('clara')
  await page.getByRole('option').click()
  await choose(page, 'Store', 'Casa Clara, Santos')
  await page.getByLabel('Sale date').click()
  await page.getByRole('button', { name: new Date().getDate().toString(), exact: true }).click()
  await page.getByLabel('Invoice number').fill('0077')
  for (const number of [1, 2]) {
    await addPicture(page, `${number}.png`)
    await expect(page.getByRole('img', { name: `Image ${number}` })).toBeVisible()
  }

  for (const number of [1, 2, 3, 4]) {
    if (number > 1) await button(page, 'Add a new product').click()
    const line = page.getByRole('group', { name: `Product ${number}` })
    await choose(page, 'Brand', 'Sonata (5 Points)', line)
    await choose(page, 'Product type', 'Accessory', line)
    await choose(page, 'Processor', /Velluto 3/, line)
    await line.getByLabel('SKU').fill(`00${number}`)
    await line.getByLabel('Quantity *').fill(String(number))
    await expect(line.getByLabel('Points quantity')).toHaveValue(String(15 * number))
  }
  await page.getByRole('group', { name: 'Product 2' }).getByRole('button', { name: 'Remove product' }).click()
  await page.getByRole('group', { name: 'Product 3' }).getByLabel('Quantity *').fill('1.5')
  await button(page, 'Report sales').click()
  await expect(page.getByRole('group', { name: 'Product 3' }).getByLabel('Quantity *')).toBeFocused()
  await page.getByRole('group', { name: 'Product 3' }).getByLabel('Quantity *').fill('4')

  academy.fail(/user_sale\/$/, 500, 1)
  await button(page, 'Report sales').click()
  await expect(page.getByText('An unexpected error has occurred')).toBeVisible()
  await button(page, 'Report sales').click()
  await expect(page.getByText('Your sale has been successfully registered')).toBeVisible()
  expect(academy.received.findLast(({ path }) => path.endsWith('/user_sale/'))!.body).toEqual({
    order_number: '0077', branch: 12, observation: null, sale_date: expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
    sale_images: [expect.stringMatching(/1\.png$/), expect.stringMatching(/2\.png$/)],
    products: [1, 3, 4].map((number) => ({ brand: 1, product: 1, product_code: `00${number}`, product_type: 3, quantity: number })),
  })

  // The number is checked when the store is chosen as well.
  await button(page, 'Report more sales').click()
  await page.getByLabel('Invoice number').fill('0077')
  await choose(page, 'Retailer', 'Casa Clara')
  await choose(page, 'Store', 'Casa Clara, Santos')
  await expect(page.getByText('has already been sent')).toBeVisible()
  await choose(page, 'Retailer', 'Mercado Vivo')
  await expect(page.getByRole('combobox', { name: 'Store' })).toHaveValue('')
})

test('one photo of a type, store and week', async ({ page, academy }) => {
  await enter(page, academy, '/upload-photos')
  const report = async () => {
    await choose(page, 'Retailer', 'Mercado Vivo')
    await choose(page, 'Store', /Niterói/)
    await choose(page, 'Type of photo', /Window/)
  }
  await report()
  await addPicture(page, 'window.png')
  await expect(page.getByRole('img', { name: 'Image 1' })).toBeVisible()
  await button(page, 'Upload photo').click()
  await button(page, 'Submit new photos').click()

  await report()
  await expect(page.getByText('already sent a photo of this type')).toBeVisible()
  await expect(button(page, 'Upload photo')).toBeDisabled()
  await choose(page, 'Type of photo', /Shelf/)
  await expect(page.getByText('already sent a photo of this type')).toHaveCount(0)
  expect(academy.received.filter(({ path }) => path.endsWith('/user_upload_file/')).map(({ body }) => body)).toEqual([
    { reward_upload_file_type: 2, branch: 22, upload_file: expect.stringMatching(/window\.png$/) },
  ])
})
