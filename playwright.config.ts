import { join } from 'node:path'
import { defineConfig } from '@playwright/test'
import { chromiumPath, root } from './scripts/setup.mjs'

export const phone = {
  viewport: { width: 375, height: 812 },
  hasTouch: true,
  isMobile: true,
  locale: 'zh-CN',
  timezoneId: 'Asia/Shanghai',
  // Pages then change at once, so that a test never meets two of them on their way.
  contextOptions: { reducedMotion: 'reduce' as const },
}

const executablePath = chromiumPath()
const isWhole = executablePath !== undefined && !executablePath.endsWith('shell')
/**
 * A whole browser draws an address bar for each phone, which nobody sees and which takes a third of its work. This takes
 * the place of Playwright's own list of such features, which the journeys don't need.
 */
const noAddressBar = '--disable-features=WebUIOmniboxPopup,WebUIOmniboxAimPopup'

export const launchOptions = { executablePath, args: isWhole ? [noAddressBar] : [] }

/** A slow machine is this late at most; what isn't there by then won't come. */
const patience = 20_000

export default defineConfig({
  testDir: 'tests',
  testMatch: '**/*.test.ts',
  globalSetup: './tests/helpers/setup.ts',
  fullyParallel: true,
  // A slow machine takes its time; who waits for an event loses none on a quick one.
  timeout: 180_000,
  expect: { timeout: patience },
  forbidOnly: Boolean(process.env.CI),
  // A loaded machine may be late once.
  retries: process.env.CI ? 1 : 0,
  reporter: process.stdout.isTTY ? 'list' : [['dot'], [join(root, 'tests/helpers/failures.ts')]],
  workers: '75%',
  use: { ...phone, launchOptions, actionTimeout: patience, screenshot: 'only-on-failure' },
})
