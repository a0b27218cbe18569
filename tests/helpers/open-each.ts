import type { Page } from '@playwright/test'
import { openPage, waitForRender } from './phone'

/**
 * Opens pages one after the other as a link does, on a few phones in parallel. A restart for each page would take far
 * longer.
 */
export async function openEach(
  addresses: string[],
  newPhone: () => Promise<Page>,
  check: (screen: Page, address: string) => Promise<void>,
  phones = 1,
) {
  const left = [...addresses]
  const openOnPhone = async () => {
    while (left.length > 0) {
      const screen = await newPhone()
      const waitForIdle = trackRequests(screen)
      await openPage(screen, '/')
      await waitForIdle()
      const token = await tokenOn(screen)
      for (let address = left.shift(); address; address = left.shift()) {
        await screen.evaluate(openByLink, address)
        await waitForIdle()
        await check(screen, address)
        // Some pages sign the account out. The next page then gets another phone.
        if ((await tokenOn(screen)) !== token) break
      }
      await screen.context().close()
    }
  }
  await Promise.all(Array.from({ length: Math.min(phones, addresses.length) }, openOnPhone))
}

/** Runs in the page, as some pages redirect at once and would be missed from outside. */
const openByLink = (address: string) =>
  new Promise<void>((resolve) => {
    const page = `[data-route="${address.replace(/\?.*/, '')}"]`
    const observer = new MutationObserver(look)
    function look() {
      if (!document.querySelector(page)) return
      observer.disconnect()
      resolve()
    }
    observer.observe(document.body, { childList: true, subtree: true })
    location.hash = address
    look()
  })

const tokenOn = (screen: Page) => screen.evaluate(() => localStorage.getItem('app:Jtoken'))

/**
 * Returns a function that waits until no request is pending and the page has rendered without sending more. Call it
 * before moving the clock far ahead, or pending requests seem to have taken that long.
 */
export function trackRequests(screen: Page) {
  const open = new Set<object>()
  let requestCount = 0
  screen.on('request', (request) => {
    requestCount++
    open.add(request)
  })
  const finish = (request: object) => void open.delete(request)
  screen.on('requestfinished', finish)
  screen.on('requestfailed', finish)
  return async () => {
    for (let before = -1; open.size > 0 || requestCount !== before;) {
      before = requestCount
      await waitForRender(screen)
    }
  }
}
