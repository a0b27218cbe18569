import { at, expect, shownPage, tap, test } from '../helpers/phone'

test('who hears the screen hears each page and sheet that comes, and goes on where he left', async ({ page, open }) => {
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
  await at(page, '/pages/mine/setting/safetyInfo/safetyInfo')
  await expect(focused).toHaveText('账户安全')
  await tap(page, '返回')
  await expect(safety).toBeFocused()

  await tap(page, '退出登录')
  await expect(focused).toHaveRole('dialog')
  await expect(focused).toContainText('退出')
})
