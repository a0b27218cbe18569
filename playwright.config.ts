import { join } from 'node:path'
import { defineConfig } from '@playwright/test'
import { chromiumPath, root } from './scripts/setup.mjs'

export const phone = {
  viewport: { width: 375, height: 812 },
  hasTouch: true,
  isMobile: true,
  locale: 'zh-CN',
  timezoneId: 'Asia/Shanghai',
  // Without transitions, a test never sees two pages at once.
  contextOptions: { reducedMotion: 'reduce' as const },
}

const executablePath = chromiumPath()
const isFullBrowser = executablePath !== undefined && !executablePath.endsWith('shell')
/**
 * A full browser spends a third of its work on an address bar that nobody sees. This replaces Playwright's own list
 * of disabled features, which the journeys don't need.
 */
const noAddressBar = '--disable-features=WebUIOmniboxPopup,WebUIOmniboxAimPopup'

export const launchOptions = { executablePath, args: isFullBrowser ? [noAddressBar] : [] }

/** Timeout in milliseconds, long enough for a slow machine. */
const waitTimeout = 20_000

export default defineConfig({
  testDir: 'tests',
  testMatch: '**/*.test.ts',
  globalSetup: './tests/helpers/setup.ts',
  fullyParallel: true,
  // For slow machines. A fast one loses no time, as tests wait for events.
  timeout: 180_000,
  expect: { timeout: waitTimeout },
  forbidOnly: Boolean(process.env.CI),
  // A loaded machine may miss a timeout once.
  retries: process.env.CI ? 1 : 0,
  reporter: process.stdout.isTTY ? 'list' : [['dot'], [join(root, 'tests/helpers/failures.ts')]],
  workers: '75%',
  use: { ...phone, launchOptions, actionTimeout: waitTimeout, screenshot: 'only-on-failure' },
})
