import { expect, test } from '@playwright/test'
import { builtRoutes, unbuiltRoutes } from '../../scripts/routes'
import { startServer } from '../../server'
import { missingPictures, watchFaults } from '../helpers/faults'
import { shownPage, storedOn } from '../helpers/phone'
import { openEach } from '../helpers/rounds'

test('every page opens without a fault', async ({ browser }) => {
  const routes = [...builtRoutes, ...unbuiltRoutes.slice(0, 1)]
  test.setTimeout(60_000 + routes.length * 2_000)
  const server = await startServer({ dist: process.env.APP })
  const seen = new Map<object, string[]>()
  const found: Record<string, string[]> = {}

  const newPhone = async () => {
    const phone = await browser.newContext({ baseURL: server.url, storageState: storedOn(server, '13800000026') })
    const screen = await phone.newPage()
    seen.set(screen, await watchFaults(screen, server.url))
    return screen
  }
  await openEach(routes, newPhone, async (screen, route) => {
    const faults = [...(seen.get(screen)?.splice(0) ?? []), ...(await missingPictures(screen))]
    if (!(await shownPage(screen).innerText()).trim()) faults.push('Nothing to read')
    if (faults.length > 0) found[route] = faults
  })
  await server.close()
  expect(found).toEqual({})
})
