import type { Page } from '@playwright/test'
import { arrivalsOf } from '../../server/areas/customer/arrivals'
import { customersOf } from '../../server/areas/customer/sample'
import { appUsersOf } from '../../server/areas/user'
import { phoneOf } from '../../server/people'
import type { World } from '../../server/world'
import {
  expect,
  expectRoute,
  expectText,
  followLink,
  pauseBetweenTaps,
  sent,
  shownPage,
  tap,
  tapTwice,
  test,
} from '../helpers/phone'

const PICKER = '/pages/management/customerInventory/customerInventory'
const CUSTOMER = '/pages/management/customerForm/customerForm'
const LEAD = '/pages/management/clueForm/clueForm'
const FOLLOW = '/pages/management/customerFollowForm/customerFollowForm'

const row = (page: Page, text: string) => shownPage(page).getByText(text, { exact: true })
const field = (page: Page, label: string) => shownPage(page).getByLabel(label, { exact: true })

async function pick(page: Page, files: string[], open: () => Promise<void>) {
  const chooser = page.waitForEvent('filechooser')
  await open()
  await (await chooser).setFiles(files)
}
const car = (name: string) => `public/static/sample/cars/${name}.png`

const owned = (world: World, is_temporary: 0 | 1) => {
  const boss = world.requireAccount(phoneOf.boss).id
  const found = customersOf(world).filter((one) => one.sub_account_id === boss && one.is_temporary === is_temporary)
  return (is_temporary ? found : found.filter(({ attachment }) => attachment.length > 0))[0]
}

test('a half-written customer is restored and saved completely', async ({ page, open, world }) => {
  await open(PICKER)
  await tap(page, '新增客户')
  await field(page, '称呼').fill('何 & "好" <买>')
  await field(page, '手机').fill('+86 139 1111 0000')
  await pick(page, [car('suv-blue'), car('mpv-red')], () => row(page, '添加照片').click())
  await expect(shownPage(page).getByRole('button', { name: '删除图片' })).toHaveCount(2)
  await row(page, '客户标签').click()
  await tap(page, '高意向')
  await tap(page, '确定')
  await row(page, '意向产品').click()
  await row(page, '业务类型').click()
  await tap(page, '以旧换新')
  await tap(page, '确定')
  await expectText(page, '请选择意向产品')
  await shownPage(page).getByRole('button', { name: '意向产品' }).click()
  for (const name of ['北岭', '山行', '北岭 山行 2026款 1.5T 自动豪华型']) await row(page, name).click()
  await tap(page, '确定')
  await row(page, '客户来源').click()
  await expectRoute(page, '/pages/management/customerSource/customerSource')
  // The phone may kill the app at any time.
  await page.reload()
  await shownPage(page).getByRole('radio', { name: '车展' }).click()
  await row(page, '客户状态').click()
  await expect(shownPage(page).getByRole('button', { name: /战败客户/ })).toHaveCount(0)
  await shownPage(page)
    .getByRole('button', { name: /忠诚客户/ })
    .click()

  await tap(page, '返回')
  await expectText(page, '是否保存后退出？')
  await page.getByRole('button', { name: '确认' }).click()
  await expectRoute(page, PICKER)
  await page.clock.install()
  // An order form opens this one for another customer: the draft isn't used, but kept.
  await open(`${CUSTOMER}?type=add&phone=13911112222`)
  await expect(field(page, '手机')).toHaveValue('13911112222')
  await expect(field(page, '称呼')).toHaveValue('')
  await tap(page, '返回')
  await page.getByRole('button', { name: '取消' }).click()
  await open(`${CUSTOMER}?type=add`)
  await expect(field(page, '手机')).toHaveValue('13911110000')
  for (const text of ['高意向', '车展', '忠诚客户', '北岭 山行 2026款 1.5T 自动豪华型']) await expectText(page, text)
  await expect(shownPage(page).locator('.cell')).toHaveCount(2)

  world.answerNext('/apishop/customer/add', { message: '系统繁忙' })
  await tap(page, '保存')
  await expectText(page, '系统繁忙')
  await tap(page, '保存')
  await expectText(page, '添加成功')

  const created = customersOf(world)[0]
  expect(created).toMatchObject({ customer_name: '何 & "好" <买>', phone: '13911110000', status: 2, tags: [101] })
  expect(created?.attachment).toHaveLength(2)
  expect(created?.intentions[0]).toMatchObject({
    business_type: 'displace',
    carxing_fullname: '北岭 山行 2026款 1.5T 自动豪华型',
  })
  await pauseBetweenTaps(page)
  await open(`${CUSTOMER}?type=add`)
  await expect(field(page, '手机')).toHaveValue('')
  await row(page, '客户来源').click()
  await expectText(page, '最近使用')
})

test("editing a record keeps fields that its form doesn't show", async ({ page, open, world }) => {
  const customer = owned(world, 0)
  const lead = owned(world, 1)
  if (!customer || !lead) throw new Error('No customer of the boss')
  const before = structuredClone([customer, lead])
  lead.attachment = ['/static/sample/photos/suv-grey-front.png']

  await open(`${CUSTOMER}?type=edit&id=${customer.id}`)
  await expect(shownPage(page).locator('.cell')).toHaveCount(customer.attachment.length)
  await field(page, '推荐人').fill('周先生')
  // The phone kills the app while the number is being changed.
  await field(page, '手机').fill('')
  await page.reload()
  await expect(field(page, '推荐人')).toHaveValue('周先生')
  await field(page, '手机').fill(customer.phone)
  await tap(page, '保存')
  await expectText(page, '编辑成功')
  const { attachment, tags, source, status } = before[0] ?? customer
  expect(customer).toMatchObject({ recommender: '周先生', attachment, tags, source, status })

  await open(`${LEAD}?type=edit&id=${lead.id}`)
  await expect(field(page, '手机')).toHaveValue(lead.phone)
  await expect(row(page, '图片')).toHaveCount(0)
  await field(page, '名称').fill('')
  await tap(page, '保存')
  await expect.poll(() => lead.customer_name).toBe(lead.phone)
  expect(lead.attachment).toEqual(['/static/sample/photos/suv-grey-front.png'])
})

test('an untouched lead closes at once, and a draft survives editing another lead', async ({ page, open, world }) => {
  await open(PICKER)
  await followLink(page, `${LEAD}?type=add`)
  await expectRoute(page, LEAD)
  await tap(page, '返回')
  await expectRoute(page, PICKER)

  await followLink(page, `${LEAD}?type=add`)
  await field(page, '推荐人').fill('李女士')
  await tap(page, '返回')
  await page.getByRole('button', { name: '确认' }).click()
  await expectRoute(page, PICKER)
  await followLink(page, `${LEAD}?type=edit&id=${owned(world, 1)?.id}`)
  await tap(page, '保存')
  await expectText(page, '编辑成功')
  await expectRoute(page, PICKER)
  await followLink(page, `${LEAD}?type=add&formType=customer`)
  await expectText(page, '新增客户')
  await expect(field(page, '推荐人')).toHaveValue('李女士')
})

test("a new customer doesn't take over the state of the last edited one", async ({ page, open, world }) => {
  const lost = owned(world, 0)
  if (!lost) throw new Error('No customer of the boss')
  lost.status = 4
  await open(PICKER)
  await followLink(page, `${CUSTOMER}?type=edit&id=${lost.id}`)
  await expectText(page, '战败')
  // Nothing has been changed.
  await tap(page, '返回')
  await expectRoute(page, PICKER)
  await followLink(page, `${CUSTOMER}?type=add`)
  await expectText(page, '潜在')
})

test('marking a customer as lost in the form needs a confirmation', async ({ page, open, world }) => {
  await open('/pages/management/customer/customer')
  const first = shownPage(page)
    .getByText(/^1\d{10}$/)
    .first()
  const phone = (await first.textContent()) ?? ''
  const customer = customersOf(world).find((one) => one.phone === phone)
  await first.click()
  await tap(page, '更多')
  await tap(page, '编辑信息')
  for (const answer of ['取消', '确定']) {
    await row(page, '客户状态').click()
    await shownPage(page)
      .getByRole('button', { name: /战败客户/ })
      .click()
    const question = page.getByRole('dialog', { name: '标记为战败客户，将会收入客户公海中' })
    await question.getByRole('button', { name: answer }).click()
    await expect(row(page, '战败客户')).toHaveCount(answer === '确定' ? 1 : 0)
  }
  await tap(page, '保存')
  await expect.poll(() => customer?.sub_account_id).toBe(0)
  // The customer can't be returned to the pool a second time.
  await expect(shownPage(page).getByRole('button', { name: '领取' })).toBeVisible()
  await expect(shownPage(page).getByRole('button', { name: '回收' })).toHaveCount(0)
  await tap(page, '返回')
  await expectRoute(page, '/pages/management/customer/customer')
  await expect(shownPage(page).getByText(phone)).toHaveCount(0)
})

test('a visitor is linked only to the customer in the question', async ({ page, open, world }) => {
  const boss = world.requireAccount(phoneOf.boss).id
  const known = customersOf(world)
    .filter((one) => one.sub_account_id === boss && !one.is_temporary && one.user_id)
    // In the order of the list, where they stay at the top.
    .sort((a, b) => b.update_time - a.update_time)
  const before = known[0]?.user_id
  const visitor = appUsersOf(world).at(-1)?.id
  await open(`${PICKER}?userID=${visitor}`)
  await row(page, known[0]?.customer_name ?? '').click()
  await expectText(page, /原来关联的小程序用户将被替换/)
  await page.getByRole('button', { name: '取消', exact: true }).click()
  expect(known[0]?.user_id).toBe(before)
  for (const customer of known.slice(0, 2)) {
    await row(page, customer.customer_name).click()
    await expectText(page, new RegExp(`关联客户${customer.customer_name}`))
    await page.getByRole('button', { name: '确定', exact: true }).click()
    await expect.poll(() => customer.user_id).toBe(visitor)
  }
  expect(known[0]?.user_id).toBe(0)
})

/** Reminders default to the next full hour, which might otherwise pass during a test. */
const atFullHour = (page: Page) => page.clock.install({ time: Math.ceil(Date.now() / 3_600_000) * 3_600_000 })

test("retrying a failed reminder doesn't save the follow-up record twice, even after a restart", async ({
  page,
  open,
  world,
}) => {
  await atFullHour(page)
  const customer = owned(world, 0)
  if (!customer) throw new Error('No customer of the boss')
  const count = customer.follows.length
  await open(`${FOLLOW}?customerID=${customer.id}`)
  await tap(page, '保存')
  await expectText(page, '请输入跟进内容')
  await tap(page, '话术')
  await row(page, '未接通后的短信').click()
  await tap(page, '保存')
  await expectRoute(page, FOLLOW)
  await pick(page, [car('suv-blue'), car('mpv-red')], () => row(page, '添加图片').click())
  await expect(shownPage(page).locator('.cell')).toHaveCount(2)
  const quote = { name: '报价.pdf', mimeType: 'application/pdf', buffer: Buffer.from('x') }
  const chooser = page.waitForEvent('filechooser')
  await row(page, '添加附件').click()
  await (await chooser).setFiles(quote)
  await expectText(page, '报价.pdf')

  await shownPage(page).getByRole('switch').click()
  await tap(page, '保存')
  await expectText(page, '请选择提醒时间')
  await row(page, '选择提醒时间').click()
  await row(page, `${await page.evaluate(() => new Date().getFullYear() - 1)}年`).click()
  await tap(page, '确认')
  await expectText(page, '不能低于当前时间')
  // The picker starts at the next full hour.
  await row(page, '选择提醒时间').click()
  await tap(page, '确认')
  await expect(shownPage(page)).toContainText(/提醒时间\s*\d{4}-\d\d-\d\d \d\d:00/)
  await field(page, '提醒内容').fill('约试驾')

  world.answerNext('/apishop/customer/createFollowTask', { message: '系统繁忙', times: 2 })
  for (const _ of '12') {
    await tap(page, '保存')
    await expectText(page, '系统繁忙')
    await page.clock.runFor(5000)
    await expect(page.getByText('系统繁忙')).toHaveCount(0)
  }
  await page.reload()
  await tap(page, '保存')
  await expectText(page, '保存成功')
  expect(sent(world, '/apishop/customer/addFollowRecord')).toHaveLength(1)
  expect(customer.follows).toHaveLength(count + 2)
  const written = customer.follows.find(({ title }) => title === '销售跟进')
  expect(written?.content).toContain('刚才给您打电话没有接通')
  expect(written?.enclosure.map(({ type }) => type)).toEqual([1, 1, 2])
})

test('changes made after a failed reminder are saved', async ({ page, open, world }) => {
  await atFullHour(page)
  const customer = owned(world, 0)
  await open(`${FOLLOW}?customerID=${customer?.id}`)
  await shownPage(page).getByRole('switch').click()
  await row(page, '选择提醒时间').click()
  await tap(page, '确认')
  await field(page, '提醒内容').fill('约试驾')
  for (const note of ['周六来看车', '周日来看车']) {
    world.answerNext('/apishop/customer/createFollowTask', { message: '系统繁忙' })
    await page.getByPlaceholder('请输入', { exact: true }).first().fill(note)
    await tap(page, '保存')
    await expect.poll(() => customer?.follows.map(({ content }) => content)).toContain(note)
    await expectText(page, '系统繁忙')
  }
  await tap(page, '保存')
  await expectText(page, '保存成功')
  expect(sent(world, '/apishop/customer/addFollowRecord')).toHaveLength(2)
})

test('several contacts can be imported, and those refused are reported as known', async ({ page, open, world }) => {
  await open('/pages/management/addressBook/addressBook')
  await page.getByRole('button', { name: '不允许' }).click()
  await page.getByRole('button', { name: '取消' }).click()
  await tap(page, '允许访问')
  await page.getByRole('button', { name: '允许', exact: true }).click()
  await tap(page, '全选')
  await tap(page, '删除陈海宁')
  world.answerNext('/apishop/customer/add', { message: '该手机号已是陈一诺的客户' })
  await tapTwice(shownPage(page).getByRole('button', { name: '确定', exact: true }))
  await expectText(page, /^联系人.+已/)
  await expect.poll(() => sent(world, '/apishop/customer/add')).toHaveLength(4)
  // Contacts contain numbers with +86, dashes and spaces.
  const imported = () => customersOf(world).filter(({ phone }) => /^1\d\d0000010[1-5]$/.test(phone))
  expect(imported()).toHaveLength(3)
  const ticked = shownPage(page).getByRole('button', { pressed: true })
  await expect(row(page, '已添加')).toHaveCount(3)
  await expect(ticked).toHaveCount(0)

  await row(page, '陈海宁(13800000101)').click()
  await tap(page, '确定')
  await expectRoute(page, CUSTOMER)
  await expect(field(page, '称呼')).toHaveValue('陈海宁')
  await expect(field(page, '手机')).toHaveValue('13800000101')
  await tap(page, '保存')
  await expectRoute(page, '/pages/management/addressBook/addressBook')
  await expect(row(page, '已添加')).toHaveCount(4)
  await expect(ticked).toHaveCount(0)
})

test('a whole phone book is imported a few at a time, without omissions', async ({ page, open, world }) => {
  const data = Array.from({ length: 50 }, (_, i) => ({ displayName: `客户${i}`, phoneNumbers: `${13700000000 + i}` }))
  await page.addInitScript(
    (book) => localStorage.setItem('app:addressBook', book),
    JSON.stringify([{ letter: 'K', data }]),
  )
  await open('/pages/management/addressBook/addressBook')
  await tap(page, '全选')
  const release = world.holdNext('/apishop/customer/add')
  await tap(page, '确定')
  await expect(page.getByText(/已成功导入/).first()).toBeVisible()
  const sentCount = () => sent(world, '/apishop/customer/add').length
  expect(sentCount()).toBeLessThan(50)
  release()
  await expect.poll(sentCount).toBe(50)
  await expect(shownPage(page).getByRole('button', { pressed: true })).toHaveCount(0)
})

test('each selected name of a whole phone book can be reached', async ({ page, open }) => {
  const data = Array.from({ length: 200 }, (_, i) => ({ displayName: `客户${i}`, phoneNumbers: `${13700000000 + i}` }))
  await page.addInitScript(
    (book) => localStorage.setItem('app:addressBook', book),
    JSON.stringify([{ letter: 'K', data }]),
  )
  await open('/pages/management/addressBook/addressBook')
  await tap(page, '全选')
  const last = shownPage(page).getByRole('button', { name: '删除客户199', exact: true })
  await expect(async () => {
    await shownPage(page)
      .locator('.picks')
      .evaluate((strip) => strip.scrollTo(strip.scrollWidth, 0))
    await expect(last).toBeInViewport({ timeout: 100 })
  }).toPass()
  await last.click()
  await expect(last).toHaveCount(0)
})

test('an appointment of a lead creates a reminder, and confirming the visit makes the lead a customer', async ({
  page,
  open,
  world,
}) => {
  await page.request.post('/world/bringCustomer', { data: { partner: 90001, name: '甄友谊', phone: '13911112222' } })
  const [lead] = customersOf(world)
  if (!lead) throw new Error('No lead')
  await open('/pages/management/clue/clue')
  await expectText(page, '合伙人周启航推荐')
  await row(page, '甄友谊').click()
  await tap(page, '预约到店')
  await field(page, '备注').fill('带家人来')
  await tap(page, '保存')
  await expectText(page, '保存成功')
  const visit = arrivalsOf(world).at(-1)
  expect(visit).toMatchObject({ customer_id: lead.id, remark: '带家人来', is_arrival: 0 })
  expect([(visit?.arrival_time ?? 0) - (visit?.remind_time ?? 0), (visit?.arrival_time ?? 1) % 60]).toEqual([3600, 0])

  await page.request.post('/world/remind', { data: {} })
  await open('/pages/main/message/message')
  await row(page, '系统通知').click()
  await expectText(page, /^甄友谊预约\d\d-\d\d \d\d:\d\d到店$/)
  await shownPage(page).getByRole('button', { name: '查看详情' }).first().click()
  await expectText(page, '带家人来')
  await tap(page, '已到店')
  await expectText(page, '提交成功')
  await expect(shownPage(page).getByAltText('已到店')).toBeVisible()
  await expect(shownPage(page).getByRole('button', { name: '未到店' })).toHaveCount(0)
  await tap(page, '甄友谊')
  await expectRoute(page, '/pages/management/customerDetail/customerDetail')
  await expect(shownPage(page).getByRole('button', { name: '创建订单' })).toBeVisible()
})
