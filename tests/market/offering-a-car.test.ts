import { collectionsOf } from '../../server/areas/resource/publishing'
import { sourcesOf } from '../../server/areas/resource/sources'
import { phoneOf } from '../../server/people'
import {
  expect,
  expectRoute,
  expectText,
  followLink,
  pauseBetweenTaps,
  sent,
  shownPage,
  tap,
  test,
} from '../helpers/phone'

const FORM = '/pages/marketing/issueCar/issueCar'
const DETAIL = '/pages/client/youshiDetail/youshiDetail'

test("a car can be published, added to another store's favourites, and published again", async ({
  page,
  open,
  openAs,
  world,
}) => {
  await open(FORM)
  const form = shownPage(page)
  await form.getByText('外观').click()
  await expectText(page, '请选择车辆信息')
  // Without a model, there is no guide price to check against.
  await form.getByRole('tab', { name: '直接报价' }).click()
  await form.getByPlaceholder('请输入报价').fill('12.8')
  await form.getByPlaceholder('请输入报价').blur()
  await expect(form.getByRole('button', { name: '发布', exact: true })).toBeEnabled()
  await form.getByRole('tab', { name: '优惠万元' }).click()
  await form.getByText('车型').click()
  for (const name of ['澄途', '行川']) await shownPage(page).getByText(name, { exact: true }).first().click()
  await shownPage(page).getByText('2026款 1.5T 自动豪华型').click()
  await expectRoute(page, FORM)

  const price = form.getByPlaceholder('请输入优惠金额')
  await price.fill('8')
  await price.blur()
  await page.getByText('优惠超50%无法发布，请重新输入').waitFor()
  await page.getByRole('button', { name: '确定' }).click()
  await form.getByRole('tab', { name: '优惠点数' }).click()
  // The guide price itself is allowed.
  await expect(form.getByText('期望成交价')).toHaveText(/15\.98/)
  await expect(form.getByRole('button', { name: '发布', exact: true })).toBeEnabled()
  await form.getByRole('tab', { name: '优惠万元' }).click()
  await price.fill('2.01')
  await form.getByRole('checkbox', { name: '同步资源到' }).click()
  await page.reload()
  await expect(price).toHaveValue('2.01')
  await form.getByText('车辆所在地').click()
  await shownPage(page).getByText('东区').click()
  await tap(page, '+新增地址')
  await tap(page, '山东省')
  await expect(form.getByRole('button', { name: '去掉山东省' })).toBeVisible()
  await form.getByRole('button', { name: '发布', exact: true }).dblclick()
  await expectRoute(page, '/pages/client/carZiyuan/carZiyuan')

  const [source] = sourcesOf(world)
  expect(source).toMatchObject({ purchase_price: 139700, is_sync: 1, resourceLocation: [{ province_id: 370000 }] })
  expect(sent(world, '/apishop/resource')).toHaveLength(1)
  expect(sent(world, '/apishop/resource/sync')).toEqual([JSON.stringify({ id: source?.id })])

  const buyer = await openAs(phoneOf.dealer, `${DETAIL}?id=${source?.id}`)
  await expect(shownPage(buyer)).toContainText('13.97万')
  await tap(buyer, '收藏')
  await pauseBetweenTaps(buyer)
  await tap(buyer, '已收藏')
  await expect(shownPage(buyer).getByRole('button', { name: '收藏', exact: true })).toBeVisible()
  await pauseBetweenTaps(buyer)
  await tap(buyer, '收藏')
  await expect(shownPage(buyer).getByRole('button', { name: '已收藏' })).toBeVisible()
  // Removed from the favourites on another phone in the meantime.
  collectionsOf(world).length = 0
  await pauseBetweenTaps(buyer)
  await tap(buyer, '已收藏')
  await expect(shownPage(buyer).getByRole('button', { name: '收藏', exact: true })).toBeVisible()
  await tap(buyer, '担保交易')
  await expectRoute(buyer, '/pages/client/buyDanbaobusiness/buyDanbaobusiness')

  await open(`${DETAIL}?id=${source?.id}`)
  await expect(shownPage(page).getByRole('button', { name: '担保交易' })).toBeDisabled()
  Object.assign(source ?? {}, { status: -1 })
  // The phone may kill the app before the offer has loaded.
  world.answerNext('/apishop/resource/detail', { code: 1, message: '请稍后再试' })
  await open(`${FORM}?id=${source?.id}`)
  await expectText(page, '请稍后再试')
  await page.reload()
  await expect(shownPage(page)).toContainText(/期望成交价：\s*13\.97/)
  await tap(page, '编辑提交')
  await expectRoute(page, DETAIL)
  expect(source).toMatchObject({ status: 1, purchase_price: 139700, resourceLocation: [{ province_id: 370000 }] })
})

test("a rejected price can't be sent after its draft is restored", async ({ page, open, world }) => {
  const OWN = '/pages/client/carZiyuan/carZiyuan'
  const car = sourcesOf(world).find(
    ({ shop_id, status }) => shop_id === world.requireAccount(phoneOf.boss).shop_id && status === 1,
  )
  const oldPrice = car?.purchase_price
  await open(OWN)
  const edit = () => followLink(page, `${FORM}?id=${car?.id}`)
  const send = shownPage(page).getByRole('button', { name: '编辑提交' })
  await edit()
  await shownPage(page).getByRole('tab', { name: '直接报价' }).click()
  await shownPage(page).getByPlaceholder('请输入报价').fill('1.28')
  await shownPage(page).getByPlaceholder('请输入报价').blur()
  await expectText(page, '优惠超50%无法发布，请重新输入')
  await page.getByRole('button', { name: '确定' }).click()
  await tap(page, '返回')
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await expectRoute(page, OWN)
  await edit()
  await expect(shownPage(page)).toContainText('与指导价相差超过50%，请重新输入')
  await expect(send).toBeDisabled()
  await shownPage(page).getByRole('tab', { name: '直接报价' }).click()
  await shownPage(page).getByPlaceholder('请输入报价').fill('17.5')
  await send.click()
  await expectText(page, '修改成功')
  expect([oldPrice === 175_000, car?.purchase_price]).toEqual([false, 175_000])
})

test('leaving the form offers to save a draft, which is restored later', async ({ page, open }) => {
  await open('/pages/marketing/synchronization/synchronization')
  const remark = () => shownPage(page).getByPlaceholder('可输入配置')
  const leave = async (answer: string) => {
    await tap(page, '返回')
    await page.getByText('是否保存后退出？').waitFor()
    await page.getByRole('button', { name: answer }).click()
    await expectRoute(page, '/pages/marketing/synchronization/synchronization')
  }
  await open(FORM)
  await remark().fill('店内现车')
  await leave('确认')
  // An offer that no longer exists has no draft, and must not replace the saved one.
  await open(`${FORM}?id=0`)
  await expectText(page, '车源不存在')
  await tap(page, '返回')
  await expectRoute(page, '/pages/marketing/synchronization/synchronization')
  await open(FORM)
  await expect(remark()).toHaveValue('店内现车')
  await leave('取消')
  await open(FORM)
  await expect(remark()).toHaveValue('')
})

test('brands that failed to load can be retried in the filter', async ({ page, open, world }) => {
  world.answerNext('/apishop/car/pinpaiList', { message: '系统繁忙', times: 9 })
  await open('/pages/client/screenCar/screenCar')
  await shownPage(page).getByText('系统繁忙').waitFor()
  world.answerAsUsual()
  await tap(page, '重试')
  await shownPage(page).getByText('澄途').first().waitFor()
})
