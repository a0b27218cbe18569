import { person } from '../../server/areas/shop/owners'
import { wantedCarsOf } from '../../server/areas/xunche/wantedCars'
import { quote, quotesOf } from '../../server/areas/xuncheOffer/quotes'
import { phoneOf } from '../../server/people'
import { addressBook } from '../helpers/addresses'
import { expect, expectRoute, expectText, sent, shownPage, tap, test } from '../helpers/phone'

const FORM = '/pages/marketing/findCar/findCar'
const car = { pinpai_id: 111, chexi_id: 301, carxing_id: 30171, carxing: '澄途行川2026款', car_price: 159800 }
const known = new URLSearchParams(Object.entries(car).map(([key, value]) => [key, `${value}`])).toString()

test('a request for a car gets a quote from another store, which leads to a trade', async ({
  page,
  open,
  openAs,
  world,
  errors,
}) => {
  await open('/pages/client/xunche/xunche')
  await tap(page, '发布')
  await expectRoute(page, FORM)
  await tap(page, '确认发布')
  await expect(page.getByRole('status')).toHaveText('请选择寻车车型')
  await shownPage(page).getByText('请选择寻车车型').click()
  for (const name of ['澄途', '行川']) await shownPage(page).getByText(name, { exact: true }).first().click()
  await shownPage(page).getByText('2026款 1.5T 自动豪华型').click()
  await expect(shownPage(page)).toContainText('指导价：15.98万')
  await tap(page, '确认发布')
  await expectText(page, '请选择上牌地点')
  await shownPage(page).getByText('上牌地点').click()
  await page.getByText('确认', { exact: true }).click()
  await shownPage(page).getByText('区域要求').click()
  await shownPage(page).getByText('东区').click()
  await tap(page, '确认发布')
  await page.getByText('发布成功！资源方将尽快为您报价。').waitFor()
  expect(JSON.parse(sent(world, '/apishop/xunche').at(-1) ?? '')).toMatchObject({
    carxing_id: '30171',
    shangpai_addr: '北京市',
    quyuyaoqiu: '东区',
    big_area_id: '1',
    youxiaoqi: 168,
    waiguan: '不限',
  })
  await page.getByRole('button', { name: '确定' }).click()
  await expectRoute(page, '/pages/client/findCar/findCar')
  const [wantedCar] = wantedCarsOf(world)

  const provider = await openAs(phoneOf.provider, `/pages/client/xuncheDetail/xuncheDetail?id=${wantedCar?.id}`)
  await tap(provider, '我要报价')
  await tap(provider, '确认报价')
  await expectText(provider, '请输入报价')
  const price = shownPage(provider).getByPlaceholder('请输入').first()
  await price.fill('90000')
  await price.blur()
  await provider.getByText('优惠超50%无法发布，请重新输入').waitFor()
  await provider.getByRole('button', { name: '确定' }).click()
  await expect(shownPage(provider).getByRole('button', { name: '确认报价' })).toBeDisabled()
  await price.fill('8000.9')
  await price.blur()
  // A failed sync with the market doesn't affect the quote.
  world.answerNext('/apishop/xuncheOffer/syncResouce', { status: 500 })
  await shownPage(provider).getByRole('button', { name: '确认报价' }).dblclick()
  await expectText(provider, '报价成功')
  await expectRoute(provider, '/pages/client/myBaojia/myBaojia')
  await expect(shownPage(provider)).toContainText('门店报价15.18万')
  expect(sent(world, '/apishop/xuncheOffer').filter((body) => body !== 'null' && body !== undefined)).toHaveLength(1)
  expect(sent(world, '/apishop/xuncheOffer/syncResouce')).toHaveLength(1)
  expect(errors.splice(0)).toEqual([expect.stringContaining('500 POST /apishop/xuncheOffer/syncResouce')])

  await shownPage(page).getByRole('tab', { name: '收到报价' }).click()
  await shownPage(page).getByText('澄途行川2026款 1.5T 自动豪华型').filter({ visible: true }).first().click()
  await expect(shownPage(page)).toContainText('共1人参与报价')
  await expect(shownPage(page).getByRole('article')).toHaveText(/许望舟.*15\.18万元.*0\.80万.*担保交易/s)
  await tap(page, '担保交易')
  await expectRoute(page, '/pages/client/buyDanbaobusinessFromXunche/buyDanbaobusinessFromXunche')
  expect(page.url()).toContain(`id=${wantedCar?.id}&index=0`)

  // The server may list the quotes in another order later.
  if (wantedCar) quote(world, wantedCar, person(world, phoneOf.manager), { offer_price: 150000 })
  quotesOf(world).reverse()
  await page.reload()
  await expect(shownPage(page)).toContainText('许望舟')
})

test('an empty tab of own requests links to the form', async ({ page, open, world }) => {
  wantedCarsOf(world).length = 0
  await open('/pages/client/findCar/findCar')
  await tap(page, '发布寻车')
  await expectRoute(page, FORM)
})

test('a draft takes precedence over the car that the form is opened with', async ({ page, open }) => {
  await open(`${FORM}?${known}`)
  await expect(shownPage(page)).toContainText('澄途行川2026款')
  await shownPage(page).getByRole('textbox').fill('要现车')
  await open('/pages/main/home/home')
  await open(`${FORM}?carxing_id=30101&carxing=${encodeURIComponent('别的车')}`)
  await expect(shownPage(page)).toContainText('澄途行川2026款')
  await expect(shownPage(page).getByRole('textbox')).toHaveValue('要现车')
})

test("a cancelled request for a car is listed as expired and can't be changed", async ({ page, open, world }) => {
  const { shop_id } = world.requireAccount(phoneOf.boss)
  const own = wantedCarsOf(world).filter((wantedCar) => wantedCar.shop_id === shop_id)
  const [first, second] = own
  if (!first || !second) throw new Error('No search')
  quote(world, first, person(world, phoneOf.provider), { offer_price: first.price })

  await page.clock.install()
  await open('/pages/client/findCar/findCar?type=1')
  const cards = shownPage(page).locator('.deal-card').filter({ visible: true })
  await cards.first().getByRole('button', { name: '取消寻车' }).click()
  await expectText(page, '您正在取消寻车！')
  await page.getByRole('button', { name: '确定' }).click()
  await expectText(page, '取消成功')
  await page.clock.fastForward(2100)
  await shownPage(page).getByRole('tab', { name: '已过期' }).click()
  await expect(cards.first()).toContainText('过期日期:')
  await expect(cards.first().getByRole('button')).toHaveCount(0)

  await cards.first().getByRole('link').click()
  await expectRoute(page, '/pages/client/myXuncheDetail/myXuncheDetail')
  for (const name of ['刷新', '取消寻车']) {
    await expect(shownPage(page).getByRole('button', { name, exact: true })).toBeDisabled()
  }
})

test('requests and quotes expire while their lists are open', async ({ page, open, openAs, world }) => {
  const { shop_id } = world.requireAccount(phoneOf.boss)
  const wantedCar = wantedCarsOf(world).find((one) => one.shop_id === shop_id)
  if (!wantedCar) throw new Error('No request')
  quote(world, wantedCar, person(world, phoneOf.provider), { offer_price: wantedCar.price })
  Object.assign(wantedCar, { releasetime: world.now(), youxiaoqi: 1 })

  await open('/pages/client/findCar/findCar?type=1')
  const provider = await openAs(phoneOf.provider, '/pages/client/myBaojia/myBaojia')
  for (const screen of [page, provider]) {
    const expired = shownPage(screen).locator('.deal-card', { has: screen.getByRole('img', { name: '已过期' }) })
    await expect(shownPage(screen).getByText('寻车中').first()).toBeVisible()
    await expect(expired).toHaveCount(0)
    await screen.clock.install({ time: Date.now() + 3_600_000 })
    await expect(expired.first()).not.toContainText(/寻车中|取消寻车|强制过期/)
  }
})

test.describe('as a provider', () => {
  test.use({ account: phoneOf.provider })

  test('a reload during the toast restores no price of the sent quote', async ({ page, open, server }) => {
    await page.clock.install()
    await open((await addressBook(server))('/pages/client/baojia/baojia'))
    const price = shownPage(page).getByPlaceholder('请输入').first()
    await price.fill('8000')
    await expect(shownPage(page)).not.toContainText(/期望成交价：\s*0/)
    // The toast stays until the reload.
    await page.clock.pauseAt(await page.evaluate(() => Date.now() + 5000))
    await tap(page, '确认报价')
    await expectText(page, '报价成功')
    await page.reload()
    await expect(price).toHaveValue('')
  })

  test('a freight with decimals is refused, not multiplied by ten', async ({ page, open, server, world }) => {
    await open((await addressBook(server))('/pages/client/baojia/baojia'))
    await shownPage(page).getByPlaceholder('请输入').first().fill('8000')
    await shownPage(page).getByLabel('运费(元)').pressSequentially('150.5')
    await tap(page, '确认报价')
    await expectText(page, '运费必须是整数')

    await shownPage(page).getByLabel('运费(元)').fill('150')
    await tap(page, '确认报价')
    await expectText(page, '报价成功')
    expect(sent(world, '/apishop/xuncheOffer')).toEqual([expect.stringContaining('"freight":"150"')])
  })
})

test('a short picker opens over its form, and a tap outside closes it without a change', async ({ page, open }) => {
  await open(FORM)
  const form = page.locator(`[data-route="${FORM}"]`)
  const openDistances = () => form.getByText('提车距离').click()
  await openDistances()
  await expectRoute(page, '/pages/common/selectDistance/selectDistance')
  await expect(form).toBeVisible()
  await expect(page.locator('[aria-current]')).toHaveText('不限')
  await page.mouse.click(180, 60)
  await expectRoute(page, FORM)

  await openDistances()
  await shownPage(page).getByText('500公里以内', { exact: true }).click()
  await expect(form.getByRole('button', { name: '提车距离' })).toContainText('500公里以内')

  // After a reload, the form below is missing, and the picker is a normal page.
  await openDistances()
  await page.reload()
  await expect(shownPage(page).getByText('500公里以内', { exact: true })).toBeVisible()
  await expect(page.locator('.veil')).toHaveCount(0)
})
