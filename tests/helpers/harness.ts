import { test as base } from '@playwright/test'
import { startServer, type RunningServer } from '../../server'
import type { Harness } from '../harness/main'

declare global {
  interface Window {
    harness: Harness
  }
}

/** Opens the plain pages of the harness, with a back end of their own: `page.goto('#/pages/charts')`. */
export const test = base.extend<{ server: RunningServer }>({
  // eslint-disable-next-line no-empty-pattern
  server: async ({}, use) => {
    const server = await startServer({ dist: process.env.HARNESS })
    await use(server)
    await server.close()
  },
  baseURL: ({ server }, use) => use(`${server.url}/tests/harness/index.html`),
})
