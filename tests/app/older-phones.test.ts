import { at, expect, shownPage, tap, test } from '../helpers/phone'

test('a phone of 2022 talks to a customer as any other does', async ({ page, open }) => {
  await page.addInitScript(() => {
    const lacks: [object, string[]][] = [
      [Array.prototype, ['toReversed', 'toSorted', 'toSpliced', 'with']],
      [Element.prototype, ['checkVisibility']],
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
  await at(page, '/pages/marketing/chatRoom/chatRoom')
  await page.getByLabel('输入消息').fill('明天到店')
  await tap(page, '发送')
  await expect(page.locator('.message-row').last()).toContainText('明天到店')
  await tap(page, '返回')
  await expect(shownPage(page).getByText('明天到店')).toBeVisible()
})
