import { recommendedOf } from '../../server/areas/car/recommended'
import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, sent, shownPage, tap, tapTwice, test } from '../helpers/phone'

const LIST = '/pages/marketing/modelsRecommend/modelsRecommend'
const FORM = '/pages/marketing/modelsRecommendForm/modelsRecommendForm'

test('a store can recommend five models at most', async ({ page, open, world }) => {
  await open(LIST)
  const cards = shownPage(page).locator('.recommended-card')
  await expect(cards).toHaveCount(4)
  await tap(page, '发布')
  await expectRoute(page, FORM)

  const form = shownPage(page)
  const send = form.getByRole('button', { name: '提交' })
  await send.click()
  await expectText(page, '请输入选择车型')
  await form.getByText('请选择').click()
  // The platform's price for the first model arrives after that for the second.
  const release = world.holdNext('/apishop/resource/getRecommendResource')
  for (const year of ['2025款 1.5T 自动舒适型', '2026款 1.5T 自动舒适型']) {
    for (const name of ['澄途', '行川']) await shownPage(page).getByText(name, { exact: true }).first().click()
    await shownPage(page).getByText(year).first().click()
    await expectRoute(page, FORM)
    await expect(form).toContainText(year)
    if (year.startsWith('2025')) await form.getByText(year).click()
  }
  const source = form.locator('.fact-list')
  await expect(source).toContainText('13.98万元')
  const known = await source.textContent()
  release()

  const price = form.getByPlaceholder('请输入门店销售价')
  await price.fill('6')
  // Tapped before the price has been checked.
  await send.click()
  await expectText(page, '优惠超50%无法发布，请重新输入')
  await page.getByRole('button', { name: '确定' }).click()
  await expect(send).toBeDisabled()
  await price.fill('12.87')
  await expect(send).toBeEnabled()
  await form.getByPlaceholder('请输入推荐语').fill('现车🚗')
  expect(await source.textContent()).toBe(known)
  await tapTwice(send)
  await expectText(page, '发布成功')
  await expectRoute(page, LIST)
  await expect(cards).toHaveCount(5)
  await expect(cards.first()).toContainText('12.87')
  expect(sent(world, '/apishop/car/recommendCar')).toEqual([expect.stringContaining('现车&#128663;')])
  expect(recommendedOf(world)[0]).toMatchObject({ recommend_price: 128_700, reason: '现车🚗' })

  await tap(page, '发布')
  await expectText(page, /^最多可推荐5款车型/)
  await cards.nth(1).click({ delay: 700 })
  await tap(page, '删除')
  await expectText(page, '删除后门店将不再显示该条推荐信息')
  await page.getByRole('button', { name: '确认' }).click()
  await expectText(page, '移除成功')
  await expect(cards).toHaveCount(4)
  await tap(page, '发布')
  await expectRoute(page, FORM)
})

test('an extreme price is rejected, even if the model loads late or the draft is restored', async ({
  page,
  open,
  world,
}) => {
  await open(LIST)
  await tap(page, '发布')
  const form = shownPage(page)
  const release = world.holdNext('/apishop/resource/getRecommendResource')
  const choose = async (brand: string, series: string) => {
    await form.locator('.pick-cell').first().click()
    for (const name of [brand, series]) await form.getByText(name, { exact: true }).first().click()
    await form
      .getByText(/2026款/)
      .first()
      .click()
    await expectRoute(page, FORM)
  }
  await choose('澄途', '行川')
  await form.getByPlaceholder('请输入推荐语').fill('现车')
  await page.reload()
  release()
  await expect(form.locator('.fact-list')).toContainText(/平台车源价\s*\d/)
  await form.getByPlaceholder('请输入门店销售价').fill('1.28')
  await expectText(page, '优惠超50%无法发布，请重新输入')
  await page.getByRole('button', { name: '确定' }).click()
  await tap(page, '返回')
  await page.getByRole('button', { name: '确认' }).click()
  await expectRoute(page, LIST)
  await tap(page, '发布')
  await expect(form.getByPlaceholder('请输入门店销售价')).toHaveValue('1.28')
  const send = form.getByRole('button', { name: '提交' })
  await expectText(page, '与指导价相差超过50%，请重新输入')
  await expect(send).toBeDisabled()

  // An extreme price for one model may be right for another.
  await form.getByPlaceholder('请输入门店销售价').fill('27')
  await expectText(page, '加价超50%无法发布，请重新输入')
  await page.getByRole('button', { name: '确定' }).click()
  await choose('南屿', '听澜')
  await expect(send).toBeEnabled()
  await choose('澄途', '行川')
  await expect(send).toBeDisabled()
  await choose('南屿', '听澜')
  await send.click()
  await expectText(page, '发布成功')
  expect(recommendedOf(world)[0]).toMatchObject({ recommend_price: 270_000 })
})

test('a recommendation can be edited even if the server sends only the required fields', async ({
  page,
  open,
  world,
}) => {
  const { shop_id } = world.requireAccount(phoneOf.boss)
  const car = recommendedOf(world).find((one) => one.shop_id === shop_id)
  const carxing = { id: car?.carxing_id, fullname: '澄途 行川', price: 150_000 }
  world.answerNext('/apishop/car/getRecommendInfo', {
    data: { carxing, recommend_price: 128_700, reason: '优惠&amp;#128663;' },
  })
  await open(`${FORM}?type=edit&id=${car?.id}`)
  await expect(shownPage(page).getByPlaceholder('请输入推荐语')).toHaveValue('优惠🚗')
  await shownPage(page).getByPlaceholder('请输入门店销售价').fill('12.5')
  await tap(page, '提交')
  await expectText(page, '编辑成功')
  expect(car).toMatchObject({ recommend_price: 125_000, reason: '优惠🚗' })
})

test.describe('without permission to recommend', () => {
  test.use({ account: phoneOf.salesperson })
  test('a salesperson requests it instead of opening the form', async ({ page, open, world }) => {
    await open(LIST)
    await tapTwice(shownPage(page).locator('.recommended-card').first())
    await expectText(page, '您当前无推荐车型权限')
    await page.getByRole('button', { name: '去申请' }).click()
    await expectText(page, /^申请完成,待店总确认$|已提交过申请/)
    await expect(page.getByRole('dialog')).toHaveCount(0)
    expect(sent(world, '/apishop/subAccount/businessApply')).toEqual([
      JSON.stringify({ type: 'permission_application', relationID: 6, param: { authID: 6 } }),
    ])
  })
})
