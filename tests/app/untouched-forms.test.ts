import { activitiesOf } from '../../server/areas/activity/activities'
import { recommendedOf } from '../../server/areas/car/recommended'
import { customersOf } from '../../server/areas/customer/sample'
import { materialsOf } from '../../server/areas/material'
import { partnersOf } from '../../server/areas/partner/partners'
import { sourcesOf } from '../../server/areas/resource/sources'
import { scriptsOf } from '../../server/areas/speechcraft/sample'
import { ordersOf } from '../../server/areas/userOrder/sample'
import { phoneOf } from '../../server/people'
import type { World } from '../../server/world'
import { trackRequests } from '../helpers/open-each'
import { expect, expectRoute, followLink, shownPage, tap, test } from '../helpers/phone'

interface Edited {
  account?: string
  /** URL of the form, up to the id of its record. */
  route: string
  record: (world: World) => { id: number } | undefined
  /** Changes made by a colleague while the form is open. */
  change: Record<string, unknown>
  save: string
  /** Another button to tap before the form is sent. */
  then?: string
  /** Path of the call that saves the form, if it contains neither "edit" nor "update". */
  call?: RegExp
}

const isOwn =
  (world: World, isLead: boolean) =>
  ({ sub_account_id, is_temporary }: { sub_account_id: number; is_temporary: unknown }) =>
    sub_account_id === world.requireAccount(phoneOf.boss).id && Boolean(is_temporary) === isLead

const forms: Record<string, Edited> = {
  customer: {
    route: '/pages/management/customerForm/customerForm?type=edit&id=',
    record: (world) => customersOf(world).find(isOwn(world, false)),
    change: { customer_name: '周敏🚗', remark: '周五来提车👍', tags: [102, 302] },
    save: '保存',
  },
  lead: {
    route: '/pages/management/clueForm/clueForm?type=edit&id=',
    record: (world) => customersOf(world).find(isOwn(world, true)),
    change: { remark: '周五来提车🚗', wechat: 'wechat_2027' },
    save: '保存',
  },
  'member of the staff': {
    route: '/pages/shop/newEmployeesForm/newEmployeesForm?type=edit&id=',
    record: (world) =>
      world.accounts.find(
        ({ id, shop_id }) =>
          shop_id === world.requireAccount(phoneOf.boss).shop_id && id !== world.requireAccount(phoneOf.boss).id,
      ),
    change: { name: '新名字', department_id: 2 },
    save: '保存',
  },
  'car on offer': {
    account: phoneOf.provider,
    route: '/pages/marketing/issueCar/issueCar?id=',
    record: (world) =>
      sourcesOf(world).find(
        ({ shop_id, status }) => shop_id === world.requireAccount(phoneOf.provider).shop_id && status === 1,
      ),
    change: { purchase_price: 123400, remark: '降价了🚗' },
    save: '编辑提交',
  },
  material: {
    route: '/pages/management/fodderDetail/fodderDetail?id=',
    record: (world) =>
      materialsOf(world).find(({ account_id }) => account_id === world.requireAccount(phoneOf.boss).id),
    change: { content: '周末有优惠' },
    save: '保存',
  },
  'recommended model': {
    route: '/pages/marketing/modelsRecommendForm/modelsRecommendForm?type=edit&id=',
    record: (world) =>
      recommendedOf(world).find(({ shop_id }) => shop_id === world.requireAccount(phoneOf.boss).shop_id),
    change: { recommend_price: 128_045, reason: '月底再降两千🚗' },
    save: '提交',
  },
  partner: {
    route: '/pages/marketing/agentForm/agentForm?id=',
    record: (world) => partnersOf(world)[0],
    change: { occupation: '摄影师', wechat_num: 'wechat_2027', gender: 2 },
    save: '保存',
  },
  'store activity': {
    route: '/pages/marketing/storeActivityForm/storeActivityForm?type=edit&id=',
    record: (world) => activitiesOf(world)[0],
    change: { title: '国庆看车🎉', rule: '<p>5 &#60; 6</p>', end_time: 1_900_000_000 },
    save: '保存',
  },
  script: {
    route: '/pages/shop/verbalTrickForm/verbalTrickForm?formType=edit&type=2&id=',
    record(world) {
      const { groups, scripts } = scriptsOf(world)
      return scripts.find(({ group_id }) => groups.find(({ id }) => id === group_id)?.type === 2)
    },
    change: { title: '新标题', content: '新内容' },
    save: '保存',
  },
  'bank account': {
    route: '/pages/mine/editBankAccount/editBankAccount?shop=',
    record: (world) => world.store(world.requireAccount(phoneOf.boss).shop_id),
    change: { gongzhang_name: '晨光汽车', gongzhang_number: '622200001111', gongzhang_bank_name: '城西支行' },
    save: '保存',
    call: /bank/,
  },
  'store profile': {
    route: '/pages/mine/uploadShopSetting/uploadShopSetting?shop=',
    record: (world) => world.store(world.requireAccount(phoneOf.boss).shop_id),
    change: {
      name: '晨光二店',
      phone: '13800009999',
      jieshao_str: '新展厅🚗',
      collect_qiantai_image: '/static/uploadClose.png',
    },
    save: '下一步',
    then: '提交',
  },
  'company papers': {
    route: '/pages/login/edit-company/edit-company?shop=',
    record: (world) => world.store(world.requireAccount(phoneOf.boss).shop_id),
    change: { cp_fullname: '晨光汽车有限公司', cp_zhuce_addr: '临江路 90 号' },
    save: '提交审核',
    then: '确定',
  },
  'identity papers': {
    route: '/pages/login/edit-realname/edit-realname?account=',
    record: (world) => world.requireAccount(phoneOf.boss),
    change: { name: '林晓荷' },
    save: '提交审核',
    then: '确定',
    call: /home\/userinfo/,
  },
}

for (const [
  name,
  { account = phoneOf.boss, route, record, change, save, then, call = /edit|update/i },
] of Object.entries(forms))
  test.describe(name, () => {
    test.use({ account })
    test('saving an untouched form keeps the changes of a colleague', async ({ page, open, world }) => {
      const edited = record(world)
      if (!edited) throw new Error(`The sample world has no such ${name}`)
      const waitForIdle = trackRequests(page)
      await open(route + edited.id)
      const button = shownPage(page).getByRole('button', { name: save, exact: true })
      await expect(button).toBeVisible()
      Object.assign(edited, change)
      // The phone has killed the app in the meantime.
      await page.reload()
      await waitForIdle()
      const requestCount = world.requests.length
      await button.click()
      if (then) await page.getByRole('button', { name: then, exact: true }).filter({ visible: true }).click()
      await expect.poll(() => world.requests.slice(requestCount).some(({ path }) => call.test(path))).toBe(true)
      expect(edited).toMatchObject(change)
    })
  })

/** Forms with a field that is prefilled from the account. */
const prefilled = {
  password: ['/pages/login/JsettingPassword/JsettingPassword', '请输入手机号'],
  transfer: ['/pages/management/authorityTransferVerify/authorityTransferVerify?id=2', '请输入手机号'],
  'guaranteed trade': ['/pages/client/buyDanbaobusiness/buyDanbaobusiness?resource_id=', '联系电话'],
} as const

for (const [name, [route, field]] of Object.entries(prefilled))
  test(`${name}: the prefilled phone number is up to date`, async ({ page, open, world }) => {
    const { shop_id } = world.requireAccount(phoneOf.boss)
    const source = sourcesOf(world).find((one) => one.shop_id !== shop_id && one.status === 1)
    await open('/pages/mine/setting/setting')
    world.requireAccount(phoneOf.boss).phone = '13900000026'
    await followLink(page, route.endsWith('=') ? `${route}${source?.id}` : route)
    const number = shownPage(page)
      .getByPlaceholder(field)
      .or(shownPage(page).getByLabel(field, { exact: true }))
    await expect(number.filter({ visible: true })).toHaveValue('13900000026')
  })

/** Forms with values as other programs write them, which their fields reformat. */
const reformatted: Record<string, (world: World) => string> = {
  contract(world) {
    const boss = world.requireAccount(phoneOf.boss).id
    const order = ordersOf(world).find((one) => one.sub_account_id === boss && one.business_type === 'new_car')
    Object.assign(order ?? {}, { phone: '139 1234 0000', hire_purchase: 1, down_payment: '30000.005' })
    return `/pages/management/contract-form/new-car?orderID=${order?.id}`
  },
  'member of the staff'(world) {
    const { id, shop_id } = world.requireAccount(phoneOf.boss)
    const colleague = world.accounts.find((one) => one.shop_id === shop_id && one.id !== id)
    Object.assign(colleague ?? {}, { phone: '139 1234 0000' })
    return `/pages/shop/newEmployeesForm/newEmployeesForm?type=edit&id=${colleague?.id}`
  },
  customer(world) {
    const customer = customersOf(world).find(isOwn(world, false))
    Object.assign(customer ?? {}, { phone: '139 1234 0000' })
    return `/pages/management/customerForm/customerForm?type=edit&id=${customer?.id}`
  },
  order: () => '/pages/management/order-form/new-car?phone=139%201234%200000',
}

for (const [name, route] of Object.entries(reformatted))
  test(`${name}: a value that its field reformats is no change`, async ({ page, open, world }) => {
    await open('/pages/mine/setting/setting')
    await followLink(page, route(world))
    await expect(shownPage(page).getByLabel(/手机/).first()).toHaveValue('13912340000')
    await tap(page, '返回')
    await expectRoute(page, '/pages/mine/setting/setting')
  })
