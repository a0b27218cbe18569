import { usedCarsOnSale } from '../../server/areas/usedcar/cars'
import { expect, expectRoute, shownPage, tap, test } from '../helpers/phone'

test('focus moves to each page and sheet that opens, and back afterwards', async ({ page, open }) => {
  const focused = page.locator(':focus')
  await open('/pages/mine/setting/setting')
  await expect(focused).toHaveText('设置')
  const share = shownPage(page).getByRole('button', { name: '分享沐弗给好友' })
  await share.click()
  await expect(focused).toHaveRole('dialog')
  await tap(page, '取消')
  await expect(share).toBeFocused()

  const safety = shownPage(page).getByRole('button', { name: '账户安全' })
  await safety.click()
  await expectRoute(page, '/pages/mine/setting/safetyInfo/safetyInfo')
  await expect(focused).toHaveText('账户安全')
  await tap(page, '返回')
  await expect(safety).toBeFocused()

  await tap(page, '退出登录')
  await expect(focused).toHaveRole('dialog')
  await expect(focused).toContainText('退出')
})

test('the keyboard works rows and switches, stays inside an overlay, and closes it with Escape', async ({
  page,
  open,
}) => {
  const focused = page.locator(':focus')
  await open('/pages/mine/setting/setting')
  const share = shownPage(page).getByRole('button', { name: '分享沐弗给好友' })
  await share.focus()
  await page.keyboard.press('Enter')
  const sheet = page.getByRole('dialog', { name: '分享沐弗给好友' })
  await expect(sheet).toBeFocused()
  for (let press = 0; press < 8; press++) {
    await page.keyboard.press('Tab')
    await expect(shownPage(page).locator('.scroller :focus')).toHaveCount(0)
  }
  await page.keyboard.press('Escape')
  await expect(sheet).toBeHidden()
  await expect(share).toBeFocused()

  await open('/pages/management/highseaSetting/highseaSetting')
  const first = shownPage(page).getByRole('switch').first()
  await expect(first).toBeChecked()
  await first.press(' ')
  await expect(first).not.toBeChecked()

  await open('/pages/main/message/message')
  await shownPage(page).getByRole('button', { name: '发布', exact: true }).press('Enter')
  await expect(focused).toHaveAccessibleName('发布')
  await expect(focused).toHaveRole('dialog')
  await page.keyboard.press('Escape')
  await expect(shownPage(page).getByRole('button', { name: '发布', exact: true })).toBeFocused()
})

test('keys scroll a page that has just opened', async ({ page, open }) => {
  await open('/pages/management/fodderManagement/fodderManagement')
  const content = shownPage(page).locator('.scroller')
  await expect(content.getByText('金融方案').first()).toBeVisible()
  let top = 0
  for (const key of ['PageDown', 'ArrowDown', 'Space']) {
    await page.keyboard.press(key)
    await expect.poll(() => content.evaluate(({ scrollTop }) => scrollTop)).toBeGreaterThan(top)
    top = await content.evaluate(({ scrollTop }) => scrollTop)
  }
})

test('arrow keys choose a date and a time', async ({ page, open }) => {
  const focused = page.locator(':focus')
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key)
  }
  await open('/pages/management/appointment/appointment')
  await shownPage(page).getByRole('button', { name: '到店时间' }).press('Enter')
  await expect(page.getByRole('dialog', { name: '选择时间' })).toBeFocused()
  // Past 取消 and 确认 to the year, and from there to the month.
  await press('Tab', 'Tab', 'Tab')
  const year = parseInt(await focused.innerText())
  await press('ArrowDown')
  await expect(focused).toHaveText(`${year + 1}年`)
  await press('Tab')
  await expect(focused).toContainText('月')

  await open('/pages/management/customer/customer')
  await shownPage(page).getByRole('button', { name: '筛选' }).press('Enter')
  await page.getByRole('dialog').getByRole('button', { name: '开始日期' }).press('Enter')
  await expect(page.getByRole('dialog', { name: /开始/ })).toBeFocused()
  await press('Tab', 'ArrowDown', 'ArrowRight', 'Enter')
  await expect(focused).toHaveText('9开始')
})

test('arrow keys leaf through photos', async ({ page, open, world }) => {
  await open(`/pages/usedcar/usedcarDetail/usedcarDetail?id=${usedCarsOnSale(world)[1]?.id}`)
  await shownPage(page).getByRole('button', { name: '查看图片1' }).press('Enter')
  const photos = page.getByRole('dialog', { name: '图片预览' })
  await expect(photos).toBeFocused()
  for (const [arrow, place] of [
    ['ArrowRight', '2 / 8'],
    ['ArrowLeft', '1 / 8'],
  ] as const) {
    await page.keyboard.press(arrow)
    await expect(photos).toContainText(place)
  }
})

test('a form error is announced in an existing live region and focuses the field', async ({ page, open }) => {
  await open('/pages/management/customerForm/customerForm')
  const announcement = page.locator('#app > [role=status]')
  await expect(announcement).toBeEmpty()
  await tap(page, '保存')
  await expect(announcement).toContainText('手机号')
  await expect(page.locator('[aria-invalid=true]')).toBeFocused()
})
