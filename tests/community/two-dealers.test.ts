import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, openPage, shownPage, tap, test } from '../helpers/phone'

const FEED = '/pages/marketing/moment/moment'
const photos = ['front', 'inside', 'lamp', 'rear', 'side', 'wheel'].map((part) => `hatch-red-${part}`)
const nine = [...photos, 'mpv-blue-front', 'mpv-blue-rear', 'mpv-blue-side']

test('a post leads another dealer to its author and into a chat, and disappears for both when deleted', async ({
  page,
  open,
  openAs,
}) => {
  await open('/pages/marketing/mineMoment/mineMoment')
  await tap(page, '发布')
  await shownPage(page).getByRole('textbox').fill('两台现车，长沙可提')
  const chooser = page.waitForEvent('filechooser')
  await tap(page, '添加照片')
  await (await chooser).setFiles(nine.map((name) => `public/static/sample/photos/${name}.png`))
  await expect(shownPage(page).getByRole('button', { name: '删除图片' })).toHaveCount(9)
  await tap(page, '提交')
  await expectRoute(page, '/pages/marketing/mineMoment/mineMoment')

  const other = await openAs(phoneOf.provider, FEED)
  await shownPage(other).getByRole('tab', { name: '二手车' }).click()
  const seen = shownPage(other).getByRole('article').filter({ hasText: '两台现车' })
  await expect(seen.locator('img')).toHaveCount(9)
  await seen.getByRole('button', { name: '林晓禾的主页' }).click()
  await tap(other, '关注')
  await expectText(other, '已关注')
  await tap(other, '免费咨询')
  await shownPage(other).getByLabel('输入消息').fill('红色那台还在吗')
  await tap(other, '发送')

  await open('/pages/tabBar/message/message')
  await shownPage(page).getByText('红色那台还在吗').click()
  await expectRoute(page, '/pages/marketing/chatRoom/chatRoom')
  await expectText(page, '红色那台还在吗')

  await open(FEED)
  await shownPage(page).getByRole('tab', { name: '二手车' }).click()
  await shownPage(page).getByText('两台现车').click()
  await tap(page, '更多')
  await page.getByRole('button', { name: '删除', exact: true }).click()
  await expectRoute(page, FEED)
  await expect(shownPage(page).getByText('两台现车')).toHaveCount(0)

  await openPage(other, `/#${FEED}`)
  await shownPage(other).getByRole('tab', { name: '二手车' }).click()
  await expect(shownPage(other).getByRole('article').first()).toBeVisible()
  await expect(shownPage(other).getByText('两台现车')).toHaveCount(0)
})
