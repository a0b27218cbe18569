import { usedCarAt, usedCarsOf } from '../../server/areas/usedcar/cars'
import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, followLink, openPage, sent, shownPage, tap, test } from '../helpers/phone'

test.use({ permissions: ['geolocation'], geolocation: { latitude: 30.27, longitude: 120.15 } })

const FORM = '/pages/usedcar/issueCarsource/issueCarsource'
const OWN = '/pages/mine/myUsedcar/myUsedcar'
const photo = 'public/static/common/failed.png'

test('a used car can be filled in while photos upload, and its draft is restored later', async ({
  page,
  open,
  world,
}) => {
  await open(FORM)
  const form = shownPage(page)
  await tap(page, '确认提交')
  await expectText(page, '请选择车型')

  const release = world.holdNext('/apishop/home/upload_image')
  const chooser = page.waitForEvent('filechooser')
  await form.getByText('添加照片').click()
  await (await chooser).setFiles([photo, 'public/static/uploadClose.png'])

  await form.getByText('车型').click()
  for (const name of ['澄途', '行川']) await shownPage(page).getByText(name, { exact: true }).first().click()
  await shownPage(page).getByText('2022款').first().click()
  await expectRoute(page, FORM)
  const send = form.getByRole('button', { name: '确认提交' })
  await expect(send).toBeDisabled()
  await form.getByLabel('同行价').fill('99')
  await expectText(page, '同行价不能高于指导价的50%，请重新输入')
  await form.getByLabel('同行价').fill('5.23')
  await expect(send).toBeEnabled()
  await form.getByLabel('销售价').fill('67')
  await expectText(page, '销售价不能高于指导价的50%，请重新输入')
  // Correcting one price must not clear the error of the other.
  await form.getByLabel('同行价').fill('5.24')
  await form.getByLabel('同行价').fill('5.23')
  await expectText(page, '销售价不能高于指导价的50%，请重新输入')
  await expect(send).toBeDisabled()
  await form.getByLabel('销售价').fill('5.99')

  await form.getByText('首次上牌时间').click()
  await page.getByRole('button', { name: '确认', exact: true }).filter({ visible: true }).click()
  await form.getByPlaceholder('请输入行驶里程').fill('5.23')
  await form.getByText('车身颜色').click()
  await shownPage(page).getByText('白色', { exact: true }).click()
  await expectRoute(page, FORM)
  await form.getByText('上牌城市').click()
  for (const name of ['浙江省', '宁波市']) await page.getByRole('menuitemradio', { name }).click()
  await send.click()
  await expectText(page, /^请选择车源地址$/)
  await form.getByText('车源地址').click()
  const places = page.getByRole('dialog', { name: '选择位置' })
  await places.getByRole('searchbox').fill('宁波市海曙区灵桥路')
  await places.getByRole('button', { name: '海曙区灵桥路' }).click()
  await form.getByPlaceholder('请输入车况描述').fill('一手车👍')
  await send.click()
  await expectText(page, '请等待图片上传完成后操作')
  release()
  await expect(form.getByText(/上传中|%/)).toHaveCount(0)

  // The phone may kill the app at any time.
  await form.getByRole('checkbox', { name: '同步到同行圈' }).uncheck()
  await page.reload()
  await expect(form).toContainText('宁波市')
  await tap(page, '返回')
  await page.getByRole('button', { name: '确认', exact: true }).filter({ visible: true }).click()
  await open(FORM)
  await expect(form.getByLabel('同行价')).toHaveValue('5.23')
  await expect(form).toContainText('白色')
  await expect(form.getByRole('checkbox', { name: '同步客户圈' })).toBeChecked()
  await send.dblclick()
  await expectText(page, '发布成功')
  await expectRoute(page, OWN)

  // The draft has kept the deselected audience.
  expect(sent(world, '/apishop/usedCar/releaseResource')).toEqual([
    expect.stringMatching(/"sync_business":0.*一手车&#128077;/),
  ])
  const [car] = usedCarsOf(world)
  expect(car).toMatchObject({
    ...{ trade_price: 52_300, marketing_price: 59_900, mileage: 52_300, color: '白色', desc: '一手车👍' },
    ...{ licensed_city_name: '宁波市', addr_city: '宁波市', addr_area: '海曙区' },
  })
  expect(car?.gallery).toHaveLength(2)
  await expect(shownPage(page).locator('.own-used-car').first()).toContainText('同行价：5.23万')
  await openPage(page, '/#/pages/marketing/mineCustomerCircle/mineCustomerCircle')
  await expect(shownPage(page)).toContainText('新到一台二手车：澄途 行川')
})

test('saving an untouched offer changes no value', async ({ page, open, world }) => {
  const { shop_id, id: sub_account_id } = world.requireAccount(phoneOf.boss)
  const car = usedCarsOf(world).find((one) => one.shop_id === shop_id && one.status === 1 && one.trade_price > 0)
  const odd = { mileage: 52_345, trade_price: 128_040.5, use_nature: 2, transfer_num: 3, desc: '一手车🚗' }
  Object.assign(car ?? {}, { sub_account_id, ...odd })
  const before = structuredClone(car)
  await open(`${FORM}?id=${car?.id}`)
  await expect(shownPage(page).getByLabel('同行价')).toHaveValue('12.80')
  await tap(page, '确认提交')
  await expectText(page, '编辑成功')
  const after = usedCarAt(world, car?.id ?? 0)
  const photos = (one: typeof after) => one?.gallery.map(({ img_path }) => img_path)
  expect(photos(after)).toEqual(photos(before))
  expect({ ...after, gallery: 0, update_time: 0 }).toEqual({ ...before, gallery: 0, update_time: 0 })
})

test('the draft of a changed car is restored only for this car', async ({ page, open, world }) => {
  const { id } = world.requireAccount(phoneOf.boss)
  const own = usedCarsOf(world).filter((one) => one.sub_account_id === id && one.status === 1 && one.trade_price)
  const [car, other] = own
  const price = shownPage(page).getByLabel('同行价')
  const question = page.getByText('是否保存后退出？')
  const openForm = (id = 0) => followLink(page, `${FORM}?id=${id}`)

  await open(OWN)
  await openForm(car?.id)
  await expect(price).not.toHaveValue('')
  await tap(page, '返回')
  await expectRoute(page, OWN)

  await openForm(car?.id)
  await price.fill('5.90')
  await tap(page, '返回')
  await question.waitFor()
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await expectRoute(page, OWN)
  await openForm(other?.id)
  await expect(price).toHaveValue(((other?.trade_price ?? 0) / 10_000).toFixed(2))
  await tap(page, '返回')
  await expectRoute(page, OWN)
  await openForm(car?.id)
  await expect(price).toHaveValue('5.90')
  await tap(page, '确认提交')
  await expectText(page, '编辑成功')
  expect(car?.trade_price).toBe(59_000)
  await expectRoute(page, OWN)
  await expect(shownPage(page).locator('.own-used-car', { hasText: car?.unique_id })).toContainText('同行价：5.90万')
})

for (const { url, path } of [
  { url: OWN, path: '/apishop/usedcar/myResourceList' },
  { url: '/pages/client/carZiyuan/carZiyuan', path: '/apishop/resource/me' },
])
  test(`a series chosen before the cars have loaded filters them: ${url}`, async ({ page, open, world }) => {
    const release = world.holdNext(path)
    await open(url)
    await tap(page, '筛选')
    for (const name of ['澄途', '行川']) await shownPage(page).getByText(name, { exact: true }).last().click()
    await expectRoute(page, url)
    release()
    const sentSeries = () =>
      world.requests.filter((request) => request.path === path).map(({ query }) => query.chexi_id)
    await expect.poll(sentSeries).toEqual(['', expect.stringMatching(/\d/)])
  })

test('taking a used car off sale clears the filter, and the car can be offered again', async ({
  page,
  open,
  world,
}) => {
  await open(OWN)
  const cars = shownPage(page).locator('.own-used-car').filter({ visible: true })
  const name = await cars.first().locator('h2').innerText()
  const [brand = '', series = ''] = name.split(' ')
  await tap(page, '筛选')
  await shownPage(page).getByText(brand, { exact: true }).last().click()
  await shownPage(page).getByText(series, { exact: true }).last().click()
  await expectRoute(page, OWN)
  await expect(cars.filter({ hasNotText: series })).toHaveCount(0)

  await cars.first().getByRole('button', { name: '下架' }).click()
  await expectText(page, '下架成功')
  await expect(cars.filter({ hasNotText: series }).first()).toBeVisible()
  await shownPage(page).getByRole('tab', { name: '下架资源' }).click()
  await cars.filter({ hasText: name }).first().getByRole('button', { name: '上架' }).click()
  await expectText(page, '上架成功')
  await shownPage(page).getByRole('tab', { name: '在售资源' }).click()
  await expect(cars.filter({ hasText: name }).first()).toBeVisible()
  expect(sent(world, '/apishop/usedcar/onSaleResource')).toEqual(sent(world, '/apishop/usedcar/cancelResource'))
})
