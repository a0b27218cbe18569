import { test as base } from '@playwright/test'
import { startServer, type RunningServer } from '../../server'
import type { Stand } from '../stand/main'

declare global {
  interface Window {
    stand: Stand
  }
}

/** Opens the stand's plain pages, with a back end of their own: `page.goto('#/pages/charts')`. */
export const test = base.extend<{ server: RunningServer }>({
  // eslint-disable-next-line no-empty-pattern
  server: async ({}, use) => {
    const server = await startServer({ dist: process.env.STAND })
    await use(server)
    await server.close()
  },
  baseURL: ({ server }, use) => use(`${server.url}/tests/stand/index.html`),
})
