import type { Page } from '@playwright/test'
import { headOrdersOf } from '../../server/areas/receiveOrder/orders'
import { Fields } from '../../server/fields'
import { phoneOf } from '../../server/people'
import type { World } from '../../server/world'
import { AWAITS_STORE } from '../../src/model/receiveOrder'
import {
  drag,
  expect,
  expectRoute,
  expectText,
  loseResponse,
  sent,
  shownPage,
  tap,
  tapTwice,
  test,
} from '../helpers/phone'

const LIST = '/pages/shop/collectSingle/collectSingle'
const FORM = '/pages/shop/collectSingleForm/collectSingleForm'
const ORDER = '/pages/shop/collectSingleEdit/collectSingleEdit'
const UPLOAD = '/apishop/receiveOrder/upload'

const row = (page: Page, text: string) => shownPage(page).getByText(text, { exact: true }).first()
const field = (page: Page, label: string) => shownPage(page).getByLabel(label, { exact: true })
const answer = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const add = (page: Page, place: number) => shownPage(page).getByRole('button', { name: '添加照片' }).nth(place).click()

/**
 * Adds this many photos of documents, or one side of the identity card. Waits until they are compressed, as the order
 * can't be sent before.
 */
async function pick(page: Page, open: Promise<void>, proofs = 0) {
  const photos = shownPage(page).getByRole('button', { name: '删除图片' })
  const before = await photos.count()
  await open
  const chooser = page.waitForEvent('filechooser')
  await answer(page, '从相册选择')
  await (await chooser).setFiles(Array<string>(proofs || 1).fill('public/static/sample/cars/suv-blue.png'))
  await expect(photos).toHaveCount(before + proofs)
}

const headquarters = (world: World, verdict: Record<string, unknown>) =>
  world.simulatedEvents.find(({ name }) => name === 'answerReceiveOrder')?.run(new Fields(verdict))

/** Returns how many pictures of each type the latest order has. */
function latest(world: World) {
  const [order] = headOrdersOf(world)
  const counts: Record<string, number> = {}
  for (const { type } of order?.attachment ?? []) counts[type] = (counts[type] ?? 0) + 1
  return counts
}

test('an order is restored from a draft and sent once, and its pictures survive a restart', async ({
  page,
  open,
  world,
}) => {
  await page.clock.install()
  await open(LIST)
  await tap(page, '创建收单')
  await tap(page, '下一步')
  await expectText(page, '请输入客户名称')
  await field(page, '客户名称').fill('欧阳若兰')
  await pick(page, tap(page, '正面照片'))
  await pick(page, tap(page, '反面照片'))
  await row(page, '车型').click()
  for (const name of ['南屿', '听澜']) await row(page, name).click()
  await tap(page, '到底啦，没有需要的车型？')
  await shownPage(page).getByPlaceholder('请输入客户车型').fill('2027款 试装版')
  await tap(page, '提交')
  await expectRoute(page, FORM)
  await expectText(page, '南屿听澜2027款 试装版')
  await field(page, '指导价(元)').fill('168000')
  await tap(page, '暂存')
  await answer(page, '保存')
  await expectRoute(page, LIST)

  await page.reload()
  await tap(page, '创建收单')
  await expect(field(page, '客户名称')).toHaveValue('欧阳若兰')
  await expect(field(page, '指导价(元)')).toHaveValue('168,000.00')
  await tap(page, '下一步')
  await expectText(page, '请输入外观')
  await field(page, '外观').fill('晨雾白')
  await field(page, '内饰').fill('黑')
  await tap(page, '下一步')
  // Back returns to the previous step and doesn't close the form.
  await tap(page, '返回')
  await expect(field(page, '内饰')).toHaveValue('黑')
  await tap(page, '下一步')
  await tap(page, '提交')
  await expectText(page, '请输入要求发票价')
  await field(page, '要求发票价(元)').fill('159800.5')
  await pick(page, add(page, 0), 9)
  await pick(page, add(page, 0), 3)
  await pick(page, add(page, 1), 1)
  let release = () => {}
  world.answerNext(UPLOAD, { until: new Promise((done) => (release = done)), times: 4 })
  await tapTwice(shownPage(page).getByRole('button', { name: '提交' }))
  await expectText(page, '提交成功')
  await page.clock.fastForward(1500)
  await expectRoute(page, LIST)
  expect(sent(world, '/apishop/receiveOrder/create')).toEqual([
    expect.stringMatching(
      /"carxing_name":"2027款 试装版","carxing_id":"".*"carxing_guide_price":"168000.00".*"invoice_price":"159800.50"}$/,
    ),
  ])
  await expect.poll(() => world.requests.filter(({ path }) => path === UPLOAD).length).toBe(4)
  expect(latest(world)).toEqual({})
  // Other requests don't wait for the uploads.
  await shownPage(page).getByText('欧阳若兰').first().click()
  await expectRoute(page, ORDER)
  await expectText(page, /晨雾白/)
  await page.goBack()

  // The phone kills the app during the first uploads.
  await page.reload()
  await expect
    .poll(() => latest(world))
    .toEqual({ idCardFront: 1, idCardReverse: 1, purchaseContract: 12, platformDeposit: 1 })
  release()
})

test('pictures are uploaded even if the response to their order was lost, also after a restart', async ({
  page,
  open,
  world,
}) => {
  await open(LIST)
  await tap(page, '创建收单')
  await field(page, '客户名称').fill('欧阳若兰')
  for (const side of ['正面照片', '反面照片']) await pick(page, tap(page, side))
  await row(page, '车型').click()
  for (const name of ['南屿', '听澜']) await row(page, name).click()
  await tap(page, '到底啦，没有需要的车型？')
  await shownPage(page).getByPlaceholder('请输入客户车型').fill('2027款 试装版')
  await tap(page, '提交')
  await field(page, '指导价(元)').fill('168000')
  await field(page, '外观').fill('晨雾白')
  await field(page, '内饰').fill('黑')
  await tap(page, '下一步')
  await field(page, '要求发票价(元)').fill('159800.5')
  for (const place of [0, 1]) await pick(page, add(page, place), 1)
  await loseResponse(page, 'receiveOrder/create')
  // The check whether the order exists fails, too.
  await page.route('**/receiveOrder/list*', (route) => route.abort(), { times: 1 })
  await tap(page, '提交')
  await expectText(page, /网络连接失败/)
  await page.reload()
  await tap(page, '提交')
  await expectText(page, '提交成功')
  await expect
    .poll(() => latest(world))
    .toEqual({ idCardFront: 1, idCardReverse: 1, purchaseContract: 1, platformDeposit: 1 })
  expect(sent(world, '/apishop/receiveOrder/create')).toHaveLength(1)

  headquarters(world, { verdict: 'refuse', reason: '定金凭证看不清' })
  await open(`${ORDER}?id=${headOrdersOf(world)[0]?.id}`)
  await tap(page, '修改')
  await pick(page, add(page, 1), 1)
  await loseResponse(page, 'receiveOrder/edit')
  await tap(page, '提交')
  await expectText(page, '审核中')
  await expect.poll(() => latest(world)).toMatchObject({ platformDeposit: 2 })
})

test('only the author corrects a refused order, failed uploads are retried, and the order is confirmed', async ({
  page,
  open,
  openAs,
  world,
  errors,
}) => {
  const [, order] = headOrdersOf(world)
  if (!order) throw new Error('No order to work with')
  const address = `${ORDER}?id=${order.id}`
  await page.clock.install()

  const other = await openAs(phoneOf.manager, address)
  await tap(other, '修改')
  await tap(other, '提交')
  await expectText(other, '请联系发起人进行操作！')
  expect(sent(world, '/apishop/receiveOrder/edit')).toEqual([])

  await open(LIST)
  await row(page, order.customer_name).or(shownPage(page).getByText(order.customer_name)).first().click()
  await expectRoute(page, ORDER)
  await tap(page, '流程记录')
  await expectText(page, '定金凭证看不清，请重新上传')
  await answer(page, '关闭')
  await tap(page, '修改')

  // If deleting fails, the photo stays.
  world.answerNext('/apishop/receiveOrder/delAttachment', { message: '照片审核中' })
  await tap(page, '删除正面照片')
  await expectText(page, '照片审核中')
  await tap(page, '删除正面照片')
  await pick(page, tap(page, '正面照片'))
  await pick(page, add(page, 2), 2)
  // A model that fails to load changes nothing.
  const model = order.carxing_name
  world.answerNext('/apishop/car/carxingInfo', { message: '车型不存在' })
  // A log that arrives after leaving the page doesn't open after going back.
  const showLog = world.holdNext('/apishop/receiveOrder/logsList')
  await tap(page, '流程记录')
  await row(page, '车型').click()
  await row(page, '澄途').waitFor()
  const log = page.waitForResponse(/logsList/)
  showLog()
  await log
  for (const name of ['澄途', '行川', '澄途 行川 2026款 1.5T 自动豪华型']) await row(page, name).click()
  await expectText(page, '车型不存在')
  await expectText(page, model)
  await expect(page.getByText('流程日志')).toBeHidden()

  // Back closes the form, not the page. Text is discarded, but photos are kept.
  await field(page, '客户名称').fill('别人')
  const release = world.holdNext('/apishop/receiveOrder/info')
  await tap(page, '返回')
  await expectText(page, '内容尚未保存，确定退出？')
  await answer(page, '确定')
  await expectText(page, '收单详情')
  await tap(page, '修改')
  await expect(field(page, '客户名称')).toHaveValue(order.customer_name)
  release()
  await field(page, '要求发票价(元)').fill('')
  await tap(page, '提交')
  await expectText(page, '请输入要求发票价')
  await field(page, '要求发票价(元)').fill('150000')
  world.answerNext(UPLOAD, { message: '存储繁忙', times: 3 })
  // The second attempt fails while the list is open.
  let failAgain = () => {}
  world.answerNext(UPLOAD, { message: '存储繁忙', until: new Promise((done) => (failAgain = done)), times: 3 })
  await tap(page, '提交')
  await expectText(page, '提交成功')
  await expect.poll(() => world.requests.filter(({ path }) => path === UPLOAD).length).toBe(3)
  await page.clock.fastForward(1500)
  await expectRoute(page, LIST)
  failAgain()
  await expectText(page, /收单有3张照片上传失败：身份证正面照片、已付总部定金凭证/)
  const [body] = sent(world, '/apishop/receiveOrder/edit')
  expect(body).toMatch(new RegExp(`^{"orderID":${order.id},"receive_time":.*"invoice_price":"150000.00"}$`))

  await open(address)
  await expectText(page, '3张照片未上传成功')
  await tap(page, '重新上传')
  await expect(shownPage(page).getByText('张照片')).toHaveCount(0)
  expect(order.attachment.map(({ type }) => type).toSorted()).toEqual(
    [
      'idCardFront',
      'idCardReverse',
      'loanObligations',
      'purchaseContract',
      ...Array<string>(3).fill('platformDeposit'),
    ].toSorted(),
  )

  headquarters(world, { id: order.id, verdict: 'quote', quotation_amount: 148000, freight: 1200 })
  await open(LIST)
  await open(address)
  for (const text of ['148,000.00', '1,200.00', '无需垫资']) await expectText(page, text)
  await tapTwice(page.getByRole('button', { name: '确定' }))
  await expect.poll(() => order.status).toBe(99)
  expect(sent(world, '/apishop/receiveOrder/confirmOrder')).toHaveLength(1)
  await page.clock.fastForward(1500)
  await open(address)
  await tap(page, '流程记录')
  await expectText(page, '已结束')
  errors.length = 0
})

test('an order can be cancelled and deleted, and a filter without results can be reset', async ({
  page,
  open,
  world,
}) => {
  const order = headOrdersOf(world).find(({ status }) => status === AWAITS_STORE)
  await page.clock.install()
  await open(LIST)
  await open(`${ORDER}?id=${order?.id}`)
  await tap(page, '作废')
  await answer(page, '确认')
  await page.clock.fastForward(1500)
  await expectText(page, '已取消')
  await tap(page, '删除')
  await answer(page, '确认')
  await page.clock.fastForward(1500)
  await expectRoute(page, LIST)
  expect(headOrdersOf(world)).not.toContain(order)

  // A filter that wasn't confirmed has no effect, even after a refresh.
  const name = page.getByPlaceholder('请输入客户名称')
  await tap(page, '筛选')
  await name.fill('没有这个人')
  await page.goBack()
  await expect(page.locator('.van-overlay').filter({ visible: true })).toHaveCount(0)
  const questions = () => sent(world, '/apishop/receiveOrder/list')
  const before = questions().length
  await drag(page, [180, 200], [180, 600])
  await expect.poll(() => questions().length).toBe(before + 1)
  expect(questions().at(-1)).toContain('"customerName":""')
  await tap(page, '筛选')
  await expect(name).toHaveValue('')
  await name.fill('没有这个人')
  await answer(page, '确定')
  await expectText(page, '暂无数据')
  await tap(page, '已筛选')
  await answer(page, '重置')
  await expectText(page, '孙佳宁的门店收单')
  await expect(shownPage(page).getByRole('button', { name: '筛选', exact: true })).toBeVisible()
})

test.describe('without permission', () => {
  test.use({ account: phoneOf.salesperson })
  test('a salesperson can request it', async ({ page, open, world }) => {
    headOrdersOf(world).length = 0
    await open(LIST)
    await expectText(page, '老板，恭喜开单')
    await tap(page, '订车收单')
    await answer(page, '提交申请')
    await expectText(page, '申请完成,待店总确认')
  })
})
