import { defineConfig, devices } from '@playwright/test'
import { findChromium } from './scripts/chromium'

export default defineConfig({
  testDir: 'tests',
  globalSetup: './tests/build_client.ts',
  fullyParallel: true,
  workers: '100%',
  reporter: 'list',
  // A busy machine may be too slow once; the report still names the test as flaky.
  retries: process.env.CI ? 1 : 0,
  // Each step has a limit of its own.
  timeout: 600_000,
  // Waiting costs nothing when all is well.
  expect: { timeout: 20_000, toPass: { timeout: 60_000 } },
  use: {
    actionTimeout: 20_000,
    locale: 'en-US',
    timezoneId: 'America/Sao_Paulo',
    launchOptions: { executablePath: findChromium() },
  },
  // A test runs on the desktop; with the tag "@phone" on the phone as well, with "@phone-only" there alone.
  projects: [
    { name: 'desktop', grepInvert: /@phone-only/, use: { viewport: { width: 1440, height: 900 } } },
    { name: 'phone', grep: /@phone/, use: { ...devices['Pixel 7'], viewport: { width: 390, height: 844 } } },
  ],
})
