import { bookingsOf } from '../../server/areas/usedcar/bookings'
import { usedCarsOnSale, type UsedCar } from '../../server/areas/usedcar/cars'
import { phoneOf } from '../../server/people'
import type { World } from '../../server/world'
import { expect, expectRoute, expectText, sent, shownPage, tap, test } from '../helpers/phone'

const LIST = '/apishop/usedcar/resourceList'
const DETAIL = '/pages/usedcar/usedcarDetail/usedcarDetail'
const lastQuery = (world: World) => world.requests.findLast(({ path }) => path === LIST)?.query
const sellersCar = (world: World, isWanted: (car: UsedCar) => unknown = () => true) => {
  const own = world.requireAccount(phoneOf.boss).shop_id
  const car = usedCarsOnSale(world).find((one) => one.shop_id !== own && one.trade_price && isWanted(one))
  if (!car) throw new Error('No such car')
  return car
}

test.use({ permissions: ['geolocation'], geolocation: { latitude: 30.27, longitude: 120.15 } })

test('a dealer can filter the market, open a car and book a viewing', async ({ page, open, world }) => {
  await open('/pages/usedcar/usedcarList/usedcarList')
  await expect(shownPage(page).locator('.used-car-row').first()).toBeVisible()
  expect(lastQuery(world)).toEqual(expect.objectContaining({ page: '1', limit: '10', lat: '', lng: '' }))

  await tap(page, '品牌')
  await expectRoute(page, '/pages/common/pinpaiScreen/pinpaiScreen')
  await shownPage(page).getByText('北岭', { exact: true }).last().click()
  await expectRoute(page, '/pages/usedcar/usedcarListScreen/usedcarListScreen')
  const row = shownPage(page).locator('.used-car-row').first()
  await expect(row).toContainText('北岭')
  await expect(row).toContainText('km')
  expect(lastQuery(world)).toMatchObject({ lat: '30.268', lng: '120.155' })

  const name = await row.locator('.car-name').innerText()
  await row.click()
  await expectRoute(page, DETAIL)
  await expect(shownPage(page).getByRole('heading', { name })).toBeVisible()
  await tap(page, '预约看车')
  await expectRoute(page, '/pages/usedcar/bookSuccessfully/bookSuccessfully')
  await expectText(page, /^距离：\d+\.\d\dkm$/)
  const [booking] = bookingsOf(world)
  expect(booking).toMatchObject({ status: 1, sub_account_id: world.requireAccount(phoneOf.boss).id })

  // The car is taken off sale in the meantime, which the page below shows when it is visible again.
  const car = usedCarsOnSale(world).find(({ id }) => id === booking?.resource_id)
  if (car) car.status = -1
  await tap(page, '返回')
  await expect(shownPage(page).getByRole('button', { name: '已下架' })).toBeDisabled()
})

test('a price range applies to the next request, but its title changes only with 确定', async ({
  page,
  open,
  world,
}) => {
  await open('/pages/usedcar/usedcarListScreen/usedcarListScreen?activeIndex=2')
  const chip = (name: string) => shownPage(page).getByRole('radio', { name, exact: true })
  await expect(chip('车龄不限')).toBeChecked()
  await tap(page, '车龄')
  await chip('3-5年').click()
  await tap(page, '确定')
  await expect.poll(() => lastQuery(world)).toMatchObject({ vehicle_age: '36,60', trade_price: '', area_id: '' })
  await tap(page, '价格')
  await chip('30万以上').click()
  await page.mouse.click(180, 700)
  await expect(shownPage(page).getByRole('button', { name: '价格', exact: true })).toBeVisible()
  await shownPage(page).getByRole('searchbox').fill('北岭')
  await expect.poll(() => lastQuery(world)).toMatchObject({ keyword: '北岭', trade_price: '300000,10000000' })
  await expect(shownPage(page).getByRole('button', { name: '3-5年', exact: true })).toBeVisible()

  await tap(page, '销售区域')
  await shownPage(page).getByText('区域不限', { exact: true }).click()
  await tap(page, '区域不限')
  await shownPage(page).getByText('浙江', { exact: true }).click()
  await expect.poll(() => lastQuery(world)?.area_id).toBe('330000')

  // The phone has killed the app. The list is shown again, without the menu.
  await page.reload()
  await expect(shownPage(page).locator('.used-car-row').first()).toBeVisible()
  await expect(chip('车龄不限')).toHaveCount(0)
})

test('a car can be added to the favourites and its seller followed, and a refused viewing changes nothing', async ({
  page,
  open,
  world,
}) => {
  const car = sellersCar(world, ({ desc, sub_account_id }) => desc.includes('\n') && sub_account_id)
  await page.clock.install()
  await open(`${DETAIL}?id=${car.id}`)
  const button = (name: string) => shownPage(page).getByRole('button', { name, exact: true })
  await button('展开').click()
  await expect(shownPage(page).getByText('🚗')).toBeVisible()
  await expect(shownPage(page).getByText('km', { exact: true })).toHaveCount(0)

  await button('收藏').click()
  await expect(button('收藏')).toHaveAttribute('aria-pressed', 'true')
  await button('商友').click()
  await expect(button('已加商友')).toBeVisible()
  // A second tap at once counts as a double tap and is ignored.
  await button('已加商友').click()
  await page.clock.fastForward(500)
  await button('已加商友').click()
  await expect(button('商友')).toBeVisible()
  expect(sent(world, '/apishop/communication/delFriends')).toEqual([
    JSON.stringify({ contactsID: car.sub_account_id, contactsType: 2 }),
  ])

  world.answerNext('/apishop/usedcar/shopMakeAppointment', { code: 1, message: '车商暂不接受预约' })
  await button('预约看车').click()
  await expectText(page, '车商暂不接受预约')
  await expectRoute(page, DETAIL)

  await button('更多').click()
  await button('分享朋友圈').click()
  await expectText(page, new RegExp(`type=userUsedcar&id=${car.id}`))
})

test('a complaint about a car without a seller or a price reaches its store', async ({ page, open, world }) => {
  const car = sellersCar(world, ({ sub_account_id }) => !sub_account_id)
  Object.assign(car, { trade_price: 0, desc: '' })
  await open(`${DETAIL}?id=${car.id}`)
  await expect(shownPage(page).getByRole('heading', { name: car.carxing.fullname })).toBeVisible()
  await expect(shownPage(page).locator('.car-price')).toHaveCount(0)
  await expect(shownPage(page).getByRole('button', { name: '投诉' })).toHaveCount(1)
  await tap(page, '投诉')
  await expectRoute(page, '/pages/common/complaint/complaint')
  await tap(page, '我要投诉')
  await expect
    .poll(() => sent(world, '/apishop/shop/complaint').join())
    .toContain(`"param":{"subAccountID":"0","carID":"${car.id}"}`)
})
