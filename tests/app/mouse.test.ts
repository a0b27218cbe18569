import type { Locator, Page } from '@playwright/test'
import { usedCarsOnSale } from '../../server/areas/usedcar/cars'
import { expect, expectRoute, shownPage, test } from '../helpers/phone'

test.use({ hasTouch: false, isMobile: false })

async function dragMouse(page: Page, thing: Locator, aside: number, down = 0) {
  const box = await thing.boundingBox()
  const [x, y] = [(box?.x ?? 0) + (box?.width ?? 0) / 2, (box?.y ?? 0) + (box?.height ?? 0) / 2]
  await page.mouse.move(x, y)
  await page.mouse.down()
  await page.mouse.move(x + aside, y + down, { steps: 8 })
  await page.mouse.up()
}

test('a mouse can swipe photos and rows, pull to refresh and scroll a picker', async ({ page, open, world }) => {
  await open(`/pages/usedcar/usedcarDetail/usedcarDetail?id=${usedCarsOnSale(world)[1]?.id}`)
  const photos = shownPage(page).locator('.picture-swiper')
  await expect(photos).toContainText('1/')
  await dragMouse(page, photos, -200)
  await expect(photos).toContainText('2/')
  await expect(page.getByRole('dialog')).toHaveCount(0)

  await open('/pages/main/message/message')
  const row = shownPage(page).locator('.swipe-row').nth(2)
  await dragMouse(page, row, -200)
  await expect(row.getByText('移除')).toBeInViewport()
  const news = page.waitForRequest(/getChatList/)
  await dragMouse(page, shownPage(page).locator('.swipe-row').first(), 0, 250)
  await news
  await expectRoute(page, '/pages/main/message/message')

  await open('/pages/management/appointment/appointment')
  await shownPage(page).getByText('到店时间').click()
  const year = page.getByRole('dialog').locator('.van-picker-column').first()
  const chosen = year.locator('.van-picker-column__item--selected')
  const was = (await chosen.textContent()) ?? ''
  await year.hover()
  await page.mouse.wheel(0, 100)
  await expect(chosen).not.toHaveText(was)
})

test('a click with a slight movement counts, and nothing is dragged after a missed mouseup', async ({ page, open }) => {
  await open('/pages/main/message/message')
  const row = shownPage(page).locator('.swipe-row').nth(2)
  await row.dispatchEvent('mousedown', { button: 0, clientX: 300, clientY: 300 })
  await page.mouse.move(50, 300, { steps: 4 })
  await expect(row.getByText('移除')).not.toBeInViewport()
  await dragMouse(page, row, 8)
  await expectRoute(page, '/pages/marketing/chatRoom/chatRoom')
})
