import { expect, test, type Browser } from '@playwright/test'
import { builtRoutes, unbuiltRoutes } from '../scripts/routes'
import { startServer, type RunningServer } from '../server'
import { missingPictures, watchFaults } from './faults'
import { openPage, storedOn } from './phone'

const SIDE_BY_SIDE = 6

test('every page opens without a fault', async ({ browser }) => {
  const left = [...builtRoutes, ...unbuiltRoutes.slice(0, 1)]
  test.setTimeout(30_000 + left.length * 2_000)
  const server = await startServer({ dist: process.env.APP })
  const faults: Record<string, string[]> = {}

  const openOneByOne = async () => {
    for (let route = left.pop(); route; route = left.pop()) {
      const found = await faultsAt(route, browser, server)
      if (found.length > 0) faults[route] = found
    }
  }
  await Promise.all(Array.from({ length: SIDE_BY_SIDE }, openOneByOne))
  await server.close()
  expect(faults).toEqual({})
})

/** Each page gets a phone of its own: some of them sign the account out. */
async function faultsAt(route: string, browser: Browser, server: RunningServer): Promise<string[]> {
  const phone = await browser.newContext({ storageState: storedOn(server, '13800000026') })
  const page = await phone.newPage()
  const faults = await watchFaults(page, server.url)
  try {
    await openPage(page, `${server.url}/#${route}`)
    await page.waitForLoadState('networkidle')
    faults.push(...(await missingPictures(page)))
    if (!(await page.locator('.page:not(.hidden)').innerText()).trim()) faults.push('Nothing to read on the page')
  } catch (error) {
    faults.push(String(error))
  }
  await phone.close()
  return faults
}
