import { bookingsOf } from '../../server/areas/usedcar/bookings'
import { usedCarsOnSale } from '../../server/areas/usedcar/cars'
import { phoneOf } from '../../server/people'
import { expect, expectRoute, expectText, shownPage, tap, test } from '../helpers/phone'

const PAGE = '/pages/mine/bookLookcar/bookLookcar'

test('a viewing booked by another store can be scheduled and transferred to a colleague', async ({
  page,
  open,
  openAs,
  world,
}) => {
  const { shop_id } = world.requireAccount(phoneOf.boss)
  const booked = bookingsOf(world).map(({ resource_id }) => resource_id)
  const own = usedCarsOnSale(world).filter((one) => one.shop_id === shop_id)
  const gone = own.find(({ id }) => booked.includes(id))
  const car = own.find(({ id }) => !booked.includes(id))
  if (gone) gone.status = -1
  const guest = await openAs(phoneOf.dealer, `/pages/usedcar/usedcarDetail/usedcarDetail?id=${car?.id}`)
  await tap(guest, '预约看车')
  await expectRoute(guest, '/pages/usedcar/bookSuccessfully/bookSuccessfully')
  const [first] = bookingsOf(world)
  if (first) first.owner_id = 0

  await open(PAGE)
  const cards = shownPage(page).locator('.appointment-card')
  await expect(cards.first()).toContainText(`看车人：${world.requireAccount(phoneOf.dealer).name}`)
  await expect(cards.first()).toContainText('客户所属无分配')
  const stamped = cards.filter({ has: page.getByRole('img', { name: '已下架' }) })
  await expect(stamped.first()).toBeVisible()
  await expect(stamped.first().getByRole('button', { name: '编辑' })).toHaveCount(0)

  await tap(page, '筛选')
  await page.getByRole('radio', { name: '今日' }).click()
  await page.getByRole('radio', { name: '待联系' }).click()
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await expect(cards).toHaveCount(1)

  // A reset without confirmation changes neither the list nor the panel.
  await tap(page, '筛选')
  await page.getByRole('button', { name: '重置' }).click()
  await expect(page.getByRole('radio', { name: '待联系' })).not.toBeChecked()
  await page.goBack()
  await tap(page, '筛选')
  await expect(page.getByRole('radio', { name: '待联系' })).toBeChecked()
  await expect(page.getByRole('radio', { name: '今日' })).toBeChecked()
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await expect(cards).toHaveCount(1)

  await cards.getByRole('button', { name: '编辑' }).click()
  await page.getByRole('button', { name: '待到店' }).click()
  await expectText(page, '修改成功')
  await expect(cards).toHaveCount(0)
  expect(first?.status).toBe(2)

  await tap(page, '筛选')
  await page.getByRole('button', { name: '重置' }).click()
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await expect(cards.first()).toContainText('待到店')
  await cards.first().getByRole('button', { name: '转移订单' }).click()
  await shownPage(page).getByText('陈一诺').click()
  await page.getByRole('button', { name: '确定' }).click()
  await expectText(page, '转移成功')
  await expectRoute(page, PAGE)
  expect(world.account(first?.owner_id ?? 0)?.name).toBe('陈一诺')
  await expect(cards.first()).toContainText('客户所属陈一诺')

  // A change in the search results also updates the list below.
  await tap(page, '查询')
  await cards.first().getByRole('button', { name: '编辑' }).click()
  await page.getByRole('button', { name: '已完成' }).click()
  await expectText(page, '修改成功')
  await page.goBack()
  await expectRoute(page, PAGE)
  await expect(cards.first()).toContainText('已完成')
})

test('a page left open over midnight uses the new date', async ({ page, open, world }) => {
  await page.clock.install({ time: '2026-12-31T23:50+08:00' })
  await open(PAGE)
  await tap(page, '筛选')
  await page.goBack()
  await page.clock.setSystemTime('2027-01-01T00:10+08:00')
  await tap(page, '筛选')
  await page.getByRole('button', { name: '结束时间' }).click()
  await page.getByRole('button', { name: '2027年' }).waitFor()
  await page.goBack()
  await page.getByRole('radio', { name: '今日' }).click()
  await page.getByRole('button', { name: '确认', exact: true }).click()
  const lastRequest = () => world.requests.findLast(({ path }) => path === '/apishop/usedcar/shopAppointmentList')
  const seconds = (time: string) => Date.parse(`2027-01-01T${time}+08:00`) / 1000
  await expect
    .poll(() => lastRequest()?.query)
    .toMatchObject({ createTime: `${seconds('00:00:00')},${seconds('23:59:59')}` })
})

test.describe('outside China', () => {
  test.use({ timezoneId: 'America/New_York' })

  test('chosen days are in Chinese time, and late responses to an older search are dropped', async ({
    page,
    open,
    world,
  }) => {
    await page.clock.setFixedTime(new Date('2026-06-10T12:00:00Z'))
    await open(PAGE)
    const panel = page.locator('.appointment-filter')
    const picker = page.locator('.date-sheet').filter({ visible: true })
    const lastRequest = () => world.requests.findLast(({ path }) => path === '/apishop/usedcar/shopAppointmentList')
    const seconds = (time: string) => Date.parse(time) / 1000
    const end = seconds('2026-06-10T15:59:59Z')

    // Choosing only an end uses the start that is shown beside it.
    await tap(page, '筛选')
    await panel.getByRole('button', { name: '结束时间' }).click()
    await picker.getByRole('button', { name: '确认' }).click()
    await expect(panel.getByRole('radio', { name: '今日' })).toHaveCount(0)
    await panel.getByRole('button', { name: '确认' }).click()
    await expect
      .poll(() => lastRequest()?.query)
      .toMatchObject({ createTime: `${seconds('2026-06-09T16:00:00Z')},${end}` })

    await tap(page, '筛选')
    await panel.getByRole('button', { name: '2026-06-10' }).first().click()
    await picker.getByRole('button', { name: '09日' }).click()
    await picker.getByRole('button', { name: '确认' }).click()
    await panel.getByRole('button', { name: '确认' }).click()
    await expect
      .poll(() => lastRequest()?.query)
      .toMatchObject({ createTime: `${seconds('2026-06-08T16:00:00Z')},${end}` })

    await tap(page, '查询')
    const field = page.getByPlaceholder('请输入品牌或车型').filter({ visible: true })
    const cards = shownPage(page).locator('.appointment-card')
    const name = (await cards.first().locator('h2').innerText()).split(' ')[0] ?? ''
    const release = world.holdNext('/apishop/usedcar/shopAppointmentList')
    await field.fill('没有')
    await field.fill(name)
    await expect(cards.filter({ hasNotText: name })).toHaveCount(0)
    release()
    await expect(cards.first()).toContainText(name)
  })
})
