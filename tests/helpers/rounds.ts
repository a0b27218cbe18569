import type { Page } from '@playwright/test'
import { openPage } from './phone'

const PHONES = 4

/**
 * Opens page after page the way a link does, on a few phones side by side. Starting the app anew for each of them
 * would take far longer.
 */
export async function openEach(
  addresses: string[],
  newPhone: () => Promise<Page>,
  seen: (screen: Page, address: string) => Promise<void>,
) {
  const left = [...addresses]
  const makeRound = async () => {
    while (left.length > 0) {
      const screen = await newPhone()
      const calm = trafficOf(screen)
      await openPage(screen, '/')
      await calm()
      const token = await tokenOn(screen)
      for (let address = left.shift(); address; address = left.shift()) {
        await screen.evaluate((address) => void (location.hash = address), address)
        await screen
          .locator(`[data-route="${address.replace(/\?.*/, '')}"]`)
          .last()
          .waitFor({ state: 'attached' })
        await calm()
        await seen(screen, address)
        // Some pages sign the account out: the next page gets another phone.
        if ((await tokenOn(screen)) !== token) break
      }
      await screen.context().close()
    }
  }
  await Promise.all(Array.from({ length: Math.min(PHONES, addresses.length) }, makeRound))
}

const tokenOn = (screen: Page) => screen.evaluate(() => localStorage.getItem('app:Jtoken'))

/** Tells when nothing has been on its way for a moment. */
function trafficOf(screen: Page) {
  let open = 0
  screen.on('request', () => open++)
  screen.on('requestfinished', () => open--)
  screen.on('requestfailed', () => open--)
  return async () => {
    for (let calm = 0; calm < 4; calm = open > 0 ? 0 : calm + 1) await screen.waitForTimeout(50)
  }
}
