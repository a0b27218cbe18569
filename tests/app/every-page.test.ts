import { expect, test, type Page } from '@playwright/test'
import { builtRoutes, unbuiltRoutes } from '../../scripts/routes'
import { startServer } from '../../server'
import { phoneOf } from '../../server/people'
import { addressBook } from '../helpers/addresses'
import { accessibilityErrors, axeScript, missingPictures, smallFields, watchErrors } from '../helpers/errors'
import { openEach } from '../helpers/open-each'
import { shownPage, storedOn, waitForRender } from '../helpers/phone'

/** Empty until a picture is chosen in the picker that opens at once. */
const ASKS_FOR_A_PICTURE = '/pages/common/cutImage/cutImage'

const areaOf = (route: string) => route.split('/')[2] ?? ''
const routes = [...builtRoutes, ...unbuiltRoutes.slice(0, 1)]

/** The test addresses name records of the boss of a store. Other accounts may be refused some, with a message. */
const people = {
  'the boss of a store': phoneOf.boss,
  'the boss of a provider': phoneOf.provider,
  'a salesperson': phoneOf.salesperson,
}

for (const [who, account] of Object.entries(people)) {
  for (const area of new Set(routes.map(areaOf))) {
    test(`every page of ${area} opens for ${who} without errors`, async ({ browser }) => {
      const own = routes.filter((route) => areaOf(route) === area)
      test.setTimeout(60_000 + own.length * 2_000)
      const server = await startServer({ dist: process.env.APP })
      const addressOf = await addressBook(server)
      const errorsOn = new Map<Page, string[]>()
      const found: Record<string, string[]> = {}
      const isBoss = account === people['the boss of a store']

      const newPhone = async () => {
        const phone = await browser.newContext({ baseURL: server.url, storageState: storedOn(server, account) })
        if (isBoss) await phone.addInitScript({ path: axeScript })
        const screen = await phone.newPage()
        const errors = await watchErrors(screen, server.url)
        errorsOn.set(screen, errors)
        if (isBoss) watchRefusals(screen, errors)
        return screen
      }
      await openEach(own.map(addressOf), newPhone, async (screen, address) => {
        const seen = await Promise.all([
          missingPictures(screen),
          smallFields(screen),
          isBoss ? accessibilityErrors(screen) : [],
        ])
        const errors = [...(errorsOn.get(screen)?.splice(0) ?? []), ...seen.flat()]
        if (address !== ASKS_FOR_A_PICTURE && (await isBlank(screen))) errors.push('Nothing to read')
        if ((await asksOnLeaving(screen)) && !asksAnyway.has(address.replace(/\?.*/, ''))) errors.push('Back asks')
        if (errors.length > 0) found[address] = errors
      })
      await server.close()
      expect(found, 'If calls were refused, add or correct the page in tests/addresses/').toEqual({})
    })
  }
}

/** Their prefilled values count as a draft. */
const asksAnyway = new Set([
  '/pages/management/customerForm/customerForm',
  '/pages/marketing/findCar/findCar',
  '/pages/marketing/issueCar/issueCar',
])

/** Returns whether an untouched page asks before it closes. If so, it has filled in a field without `fill`. */
async function asksOnLeaving(screen: Page) {
  const back = shownPage(screen).getByRole('button', { name: '返回', exact: true }).first()
  if (!(await back.isVisible())) return false
  await back.dispatchEvent('click')
  await waitForRender(screen)
  const asks = await screen.getByText(/是否保存后退出|内容尚未保存/).isVisible()
  if (asks) await screen.getByRole('button', { name: '取消', exact: true }).click()
  return asks
}

/** Reports refused calls. They mean that the page's line in tests/addresses/ is missing or wrong. */
const watchRefusals = (screen: Page, errors: string[]) =>
  screen.on('response', async (response) => {
    const path = new URL(response.url()).pathname
    if (!path.startsWith('/apishop/')) return
    const answer = (await response.json().catch(() => null)) as { code?: number; message?: string } | null
    // One old API returns 1 for a success, the others 0.
    const done = path.startsWith('/apishop/gongzuoquan/') ? 1 : 0
    if ((answer?.code ?? done) !== done) errors.push(`${path}: ${answer?.message}`)
  })

/** Returns whether a page shows nothing below its title bar: no text, picture, field or other site. */
const isBlank = (screen: Page) =>
  shownPage(screen)
    .locator('.scroller')
    .evaluate((scroller) => {
      if (scroller.closest('.page')?.querySelector('[role=search]')) return false
      const inside = scroller.querySelector('main') ?? (scroller as HTMLElement)
      return (
        !inside.innerText.trim() && !inside.querySelector('img') && !scroller.querySelector('iframe, input, textarea')
      )
    })
