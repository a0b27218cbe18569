// Takes screenshots of pages, one sheet an area: `npm run look -- login "/pages/common/webview/webview?url=…"`.
// Without names: all pages.
import { mkdir } from 'node:fs/promises'
import { chromium } from '@playwright/test'
import { launchOptions, phone } from '../playwright.config'
import { startServer } from '../server'
import { phoneOf } from '../server/people'
import { addressBook } from '../tests/helpers/addresses'
import { openEach } from '../tests/helpers/open-each'
import { storedOn } from '../tests/helpers/phone'
import { built } from './build'
import { builtRoutes } from './routes'

const PHONES = 4
const LARGE = 12

const names = process.argv.slice(2)
const app = await built()
const server = await startServer({ dist: app.folder })
// This notice would cover the pages.
for (const account of server.world.accounts) account.scoreTip = null
const addressOf = await addressBook(server)
const addresses = (names.length ? names : ['/pages/']).flatMap((name) =>
  name.startsWith('/') && name.includes('?')
    ? name
    : builtRoutes.filter((route) => route.includes(name)).map(addressOf),
)
const browser = await chromium.launch(launchOptions)

const pictures = new Map<string, string>()
const newPhone = async () => {
  const storageState = storedOn(server, phoneOf.boss)
  const context = await browser.newContext({
    ...phone,
    ...phone.contextOptions,
    baseURL: server.url,
    storageState,
    // Permission prompts for location and contacts would cover the pages.
    permissions: ['geolocation'],
    geolocation: { latitude: 30.27, longitude: 120.15 },
  })
  // tsx adds calls of a helper to inner functions, which the page doesn't have.
  await context.addInitScript('globalThis.__name = (named) => named')
  await context.addInitScript(() => {
    const contacts = {
      async select() {
        return [{ name: ['陈海宁'], tel: ['13800000101'] }]
      },
    }
    Object.defineProperty(navigator, 'contacts', { value: contacts })
  })
  return context.newPage()
}
await openEach(
  addresses,
  newPhone,
  async (screen, address) => {
    pictures.set(address, (await screen.screenshot()).toString('base64'))
  },
  PHONES,
)

await mkdir('look', { recursive: true })
const areaOf = (address: string) => address.split('/')[2] ?? ''
for (const area of new Set(addresses.map(areaOf))) await writeSheet(area)

await browser.close()
await server.close()
await app.remove()

async function writeSheet(area: string) {
  const own = addresses.filter((address) => areaOf(address) === area)
  const isLarge = own.length > LARGE
  const width = isLarge ? 250 : 375
  const columns = Math.min(own.length, isLarge ? 8 : 4)
  const sheet = await browser.newPage({ viewport: { width: columns * (width + 16) + 16, height: 100 } })
  const figures = own.map(
    (address) =>
      `<figure><img src="data:image/png;base64,${pictures.get(address)}"><figcaption>${address.slice(0, 120)}</figcaption></figure>`,
  )
  await sheet.setContent(`<style>
  body { display: grid; grid-template-columns: repeat(${columns}, ${width}px); gap: 16px; margin: 16px; font: 12px sans-serif; background: #888 }
  figure { margin: 0 } img { display: block; width: 100% } figcaption { padding: 4px; overflow-wrap: anywhere; background: #fff }
</style>${figures.join('')}`)
  const path = `look/${area}.png`
  await sheet.screenshot({ path, fullPage: true })
  await sheet.close()
  console.log(`${own.length} pages: ${path}`)
}
