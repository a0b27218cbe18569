// Photographs pages side by side: `npm run look -- login "/pages/common/webview/webview?url=…"`. Without names: all pages.
import { mkdir } from 'node:fs/promises'
import { chromium } from '@playwright/test'
import { launchOptions, phone } from '../playwright.config'
import { startServer } from '../server'
import { addressBook } from '../tests/helpers/addresses'
import { storedOn } from '../tests/helpers/phone'
import { openEach } from '../tests/helpers/rounds'
import { built } from './build'
import { builtRoutes } from './routes'

const PHONES = 4
const LARGE = 12
const SHEET = 'look/sheet.png'

const names = process.argv.slice(2)
const app = await built()
const server = await startServer({ dist: app.folder })
// Nothing lies over the pages that are to be seen.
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
  const storageState = storedOn(server, '13800000026')
  const context = await browser.newContext({ ...phone, ...phone.contextOptions, baseURL: server.url, storageState })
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

const width = addresses.length > LARGE ? 188 : 375
const columns = Math.min(addresses.length, addresses.length > LARGE ? 12 : 4)
const sheet = await browser.newPage({ viewport: { width: columns * (width + 16) + 16, height: 100 } })
await sheet.setContent(`<style>
  body { display: grid; grid-template-columns: repeat(${columns}, ${width}px); gap: 16px; margin: 16px; font: 12px sans-serif; background: #888 }
  figure { margin: 0 } img { display: block; width: 100% } figcaption { padding: 4px; overflow-wrap: anywhere; background: #fff }
</style>${addresses
  .map(
    (address) =>
      `<figure><img src="data:image/png;base64,${pictures.get(address)}"><figcaption>${address}</figcaption></figure>`,
  )
  .join('')}`)
await mkdir('look', { recursive: true })
await sheet.screenshot({ path: SHEET, fullPage: true })
console.log(`${addresses.length} pages: ${SHEET}`)

await browser.close()
await server.close()
await app.remove()
