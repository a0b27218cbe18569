import type { Page } from '@playwright/test'
import { addressBook } from '../helpers/addresses'
import { expect, expectRoute, followLink, shownPage, tap, test, waitForRender } from '../helpers/phone'

/** Doubles the font sizes, as a phone's settings can. */
const doubled = (page: Page) =>
  page.evaluate(() => {
    const sizes = [...getComputedStyle(document.documentElement)].filter((name) => /^--t\d+(-line)?$/.test(name))
    const sheet = new CSSStyleSheet()
    const rules = sizes.map((name) => {
      const size = getComputedStyle(document.documentElement).getPropertyValue(name)
      return `${name}: ${parseFloat(size) * 2}px`
    })
    sheet.replaceSync(`:root:root:root { ${rules.join(';')} }`)
    document.adoptedStyleSheets.push(sheet)
    return sizes.length
  })

/** Returns numbers that are cut off or wrapped, and can be misread. */
const cutFigures = (page: Page) =>
  shownPage(page).evaluate((root) => {
    const cuts = (box: Element) => {
      const { overflowX, display } = getComputedStyle(box)
      return overflowX === 'hidden' || overflowX === 'clip' || display === 'table-cell'
    }
    const isCut = (figure: Range) => {
      let box = figure.startContainer.parentElement
      while (box && box !== root && !cuts(box)) box = box.parentElement
      const edge = box?.getBoundingClientRect()
      const lines = [...figure.getClientRects()]
      const isTorn =
        !figure.toString().trim().includes(' ') && lines.some(({ top }) => top > (lines[0]?.bottom ?? 0) - 4)
      return (
        isTorn ||
        lines.some(
          ({ left, right, top }) => edge && (right > edge.right + 2 || left < edge.left - 2 || top > edge.bottom - 4),
        )
      )
    }
    const texts = document.createTreeWalker(root, NodeFilter.SHOW_TEXT)
    const found = [...root.querySelectorAll('input')]
      .filter(({ value, scrollWidth, clientWidth }) => /^\d/.test(value) && scrollWidth > clientWidth + 2)
      .map(({ value }) => value)
    for (let text = texts.nextNode(); text; text = texts.nextNode()) {
      const content = text.textContent?.trim() ?? ''
      const figure = document.createRange()
      figure.selectNodeContents(text)
      if (/^\d[\d ,.:/-]+(万|元|%)?$/.test(content) && isCut(figure)) found.push(content)
    }
    return found
  })

test('doubled font sizes cut off no amount, time or phone number', async ({ page, open, server }) => {
  const addressOf = await addressBook(server)
  await open()
  expect(await doubled(page)).toBe(14)
  for (const route of [
    '/pages/management/rankingList/rankingList',
    '/pages/usedcar/specialResource/specialResource',
    '/pages/marketing/storeActivityForm/storeActivityForm',
    '/pages/marketing/storeActCarxing/storeActCarxing',
    '/pages/usedcar/platformActivityDetail/platformActivityDetail',
    '/pages/shop/sales-report/sales-report',
    '/pages/management/orderDetail/orderDetail',
    '/pages/mine/pushHandle/appointmentToStore',
    '/pages/client/buyCarOrder/buyCarOrder',
    '/pages/client/sellDanbaobusiness/sellDanbaobusiness',
  ]) {
    await followLink(page, addressOf(route))
    await expect(shownPage(page)).toHaveAttribute('data-route', route)
    await page.waitForLoadState('networkidle')
    await waitForRender(page)
    expect([route, ...(await cutFigures(page))]).toEqual([route])
  }
})

test('doubled font sizes keep floating buttons above the footer', async ({ page, open, server }) => {
  const addressOf = await addressBook(server)
  await open(addressOf('/pages/client/youshiDetail/youshiDetail'))
  await doubled(page)
  await shownPage(page).getByRole('button', { name: '一键 寻车' }).click()
  await expectRoute(page, '/pages/marketing/findCar/findCar')
})

test('the amount to pay is visible in landscape', async ({ page, open }) => {
  await page.setViewportSize({ width: 812, height: 375 })
  await open('/pages/mine/coinRecharge/coinRecharge')
  const keys = page.getByRole('group', { name: '金额键盘' })
  for (const digit of '256') await keys.getByRole('button', { name: digit, exact: true }).click()
  await expect(keys.getByText('￥256')).toBeVisible()
})

test('the code keypad can be closed in landscape', async ({ page, open, server }) => {
  const addressOf = await addressBook(server)
  await page.setViewportSize({ width: 812, height: 375 })
  await open(addressOf('/pages/usedcar/platformActivitySignup/platformActivitySignup'))
  await tap(page, '核销')
  await page.getByRole('button', { name: '关闭' }).click()
  await expect(page.getByText('请输入核销码')).toBeHidden()
})
