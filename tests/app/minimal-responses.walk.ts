import { expect, test, type BrowserContext, type Page } from '@playwright/test'
import { builtRoutes } from '../../scripts/routes'
import { startServer } from '../../server'
import { phoneOf } from '../../server/people'
import { isRecord } from '../../src/utils/record'
import { addressBook } from '../helpers/addresses'
import { openEach } from '../helpers/open-each'
import { followLink, openPage, preparePhone, shownPage, storedOn } from '../helpers/phone'
import { optionalFields } from './optional-fields'

const areaOf = (route: string) => route.split('/')[2] ?? ''

for (const area of new Set(builtRoutes.map(areaOf)))
  test(`pages of ${area} show the same with a back end that sends only the required fields`, async ({ browser }) => {
    const own = builtRoutes.filter((route) => areaOf(route) === area)
    test.setTimeout(60_000 + own.length * 4_000)
    const server = await startServer({ dist: process.env.APP })
    const addressOf = await addressBook(server)
    const newPhone = async () => {
      const phone = await browser.newContext({
        baseURL: server.url,
        storageState: storedOn(server, phoneOf.boss),
        // Higher than any list: the number of rows rendered below the screen varies.
        viewport: { width: 375, height: 20_000 },
      })
      await preparePhone(phone)
      return phone
    }
    const reference = await (await newPhone()).newPage()
    await openPage(reference, '/')

    const found: Record<string, string> = {}
    const newMinimalPhone = async () => {
      const phone = await newPhone()
      await minimizeResponses(phone)
      return phone.newPage()
    }
    await openEach(own.map(addressOf), newMinimalPhone, async (screen, address) => {
      await followLink(reference, address)
      // Rows below the screen are rendered when the phone is idle.
      const same = expect(async () => expect(await textOn(screen)).toEqual(await textOn(reference)))
      await same.toPass({ timeout: 10_000 }).catch(({ message }: Error) => (found[address] = message))
    })
    await server.close()
    expect(found).toEqual({})
  })

/** Reduces responses to the minimum: no optional fields, numbers as text, and `null` for empty text. */
const minimizeResponses = (phone: BrowserContext) =>
  phone.route('**/apishop/**', async (route) => {
    const path = new URL(route.request().url()).pathname.replace('/apishop/', '')
    const response = await route.fetch()
    const answer: unknown = await response.json()
    const optional = new Set(optionalFields[path]?.split(' '))
    await route.fulfill({ response, json: minimize(answer, optional) })
  })

function minimize(sent: unknown, optional: Set<string>): unknown {
  if (Array.isArray(sent)) return sent.map((one) => minimize(one, optional))
  if (typeof sent === 'number') return String(sent)
  if (sent === '') return null
  if (!isRecord(sent)) return sent
  const kept = Object.entries(sent).filter(([name]) => !optional.has(name))
  // The only field that must be a number.
  return Object.fromEntries(kept.map(([name, value]) => [name, name === 'canSync' ? value : minimize(value, optional)]))
}

/**
 * Replaces all numbers but 0 by 1: counts and times change while both pages open, but a 0 in place of a number is an
 * error.
 */
const textOn = async (screen: Page) =>
  (await shownPage(screen).innerText())
    .replace(/\d[\d.,:-]*/g, (number) => (/[1-9]/.test(number) ? '1' : '0'))
    .split('\n')
