import { expect, expectRoute, shownPage, tap, test, waitForRender } from '../helpers/phone'

test('chatting works on a phone of 2022', async ({ page, open }) => {
  await page.addInitScript(() => {
    const lacks: [object, string[]][] = [
      [Array.prototype, ['toReversed', 'toSorted', 'toSpliced', 'with']],
      [Element.prototype, ['checkVisibility']],
      [HTMLElement.prototype, ['inert']],
      [AbortSignal, ['timeout', 'any']],
      [Navigator.prototype, ['userActivation']],
      [Set.prototype, ['union', 'intersection', 'difference', 'isSubsetOf']],
      [Promise, ['withResolvers', 'try']],
      [Object, ['groupBy']],
      [Map, ['groupBy']],
      [URL, ['canParse', 'parse']],
      [Array, ['fromAsync']],
    ]
    for (const [of, names] of lacks) for (const name of names) Reflect.deleteProperty(of, name)
  })
  await open()
  await shownPage(page).getByText('青石桥车行', { exact: true }).click()
  await expectRoute(page, '/pages/marketing/chatRoom/chatRoom')
  await page.getByLabel('输入消息').fill('明天到店')
  await tap(page, '发送')
  await expect(page.locator('.message-row').last()).toContainText('明天到店')
  await tap(page, '返回')
  await expect(shownPage(page).getByText('明天到店')).toBeVisible()
})

test('a phone of 2022 hides the submit button until the record has loaded', async ({ page, open, world }) => {
  // These web views ignore rules with selectors that they don't know.
  await page.route('**/*.css', async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, body: (await response.text()).replaceAll(':has(', ':lacks(') })
  })
  let release = () => {}
  world.answerNext('/apishop/auth/userInfo', { until: new Promise((done) => (release = done)), times: 9 })
  await open('/pages/mine/uploadShopPhoto/uploadShopPhoto')
  await expect(shownPage(page).locator('.record-waiting')).toBeVisible()
  await waitForRender(page)
  const send = shownPage(page).getByRole('button', { name: '提交', exact: true })
  await expect(send).toBeHidden()
  release()
  await expect(send).toBeVisible()
})
