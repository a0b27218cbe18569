import { CUSTOMER, STAFF } from '../../server/areas/communication/chats'
import { chatsOf } from '../../server/areas/communication/conversations'
import { usedCarsOnSale } from '../../server/areas/usedcar/cars'
import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, shownPage, tap, test } from '../helpers/phone'

const OWN_CARS = '/pages/mine/myUsedcar/myUsedcar'
const heir = '13800000102'

test('the boss sees the cars of the staff, and a successor takes over the car and chats of a leaver', async ({
  page,
  open,
  openAs,
  world,
}) => {
  const leaver = world.requireAccount(phoneOf.salesperson)
  const car = usedCarsOnSale(world).find(({ shop_id }) => shop_id !== leaver.shop_id)
  if (!car) throw new Error('Nothing is on sale')
  Object.assign(car, { shop_id: leaver.shop_id, sub_account_id: leaver.id, update_time: world.now() })
  const chats = chatsOf(world)
  chats.write({ id: 61, type: CUSTOMER }, { id: leaver.id, type: STAFF }, { msg_type: 'text', content: '周六来提车' })

  await open(OWN_CARS)
  const offered = (screen = page) =>
    shownPage(screen).locator('.own-used-car').filter({ hasText: car.carxing.fullname })
  await expect(offered().first()).toBeVisible()

  await open('/pages/shop/staffManagement/staffManagement')
  await shownPage(page).getByRole('button', { name: leaver.name }).click()
  await tap(page, '编辑')
  const onJob = shownPage(page).getByRole('switch', { name: '在职状态' })
  await onJob.click()
  await page.getByRole('button', { name: '立即转交' }).click()
  await shownPage(page).getByRole('button', { name: '接收对象' }).click()
  await shownPage(page)
    .getByRole('button', { name: world.requireAccount(heir).name })
    .click()
  await page.getByRole('button', { name: '确定' }).click()
  await tap(page, '转移')
  await expectText(page, '转移成功')
  await expectRoute(page, '/pages/shop/newEmployeesForm/newEmployeesForm')
  await onJob.click()
  await page.getByRole('button', { name: '确认' }).click()
  await expectText(page, '该员工已离职')

  const dealer = await openAs(phoneOf.provider, `/pages/usedcar/usedcarDetail/usedcarDetail?id=${car.id}`)
  await tap(dealer, '免费咨询')
  await expectRoute(dealer, '/pages/marketing/chatRoom/chatRoom')
  await shownPage(dealer).getByLabel('输入消息').fill('这台还在吗')
  await tap(dealer, '发送')

  const successor = await openAs(heir, OWN_CARS)
  await expect(offered(successor)).toHaveCount(1)
  await successor.goto('/#/pages/tabBar/message/message')
  await expectText(successor, '周六来提车')
  await expectText(successor, '这台还在吗')
})
