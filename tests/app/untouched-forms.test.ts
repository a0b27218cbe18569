import { activitiesOf } from '../../server/areas/activity/activities'
import { recommendedOf } from '../../server/areas/car/recommended'
import { customersOf } from '../../server/areas/customer/sample'
import { materialsOf } from '../../server/areas/material'
import { partnersOf } from '../../server/areas/partner/partners'
import { sourcesOf } from '../../server/areas/resource/sources'
import { scriptsOf } from '../../server/areas/speechcraft/sample'
import type { World } from '../../server/world'
import { expect, shownPage, test } from '../helpers/phone'

const BOSS = '13800000026'
const PROVIDER = '13800000036'

interface Edited {
  account?: string
  /** The form, up to the id of its record. */
  route: string
  record: (world: World) => { id: number } | undefined
  /** What a colleague writes while the form lies in a pocket. */
  change: Record<string, unknown>
  save: string
  /** The call that saves it, where its name says something else. */
  call?: RegExp
}

const isOwn =
  (world: World, isLead: boolean) =>
  ({ sub_account_id, is_temporary }: { sub_account_id: number; is_temporary: unknown }) =>
    sub_account_id === world.known(BOSS).id && Boolean(is_temporary) === isLead

const forms: Record<string, Edited> = {
  customer: {
    route: '/pages/management/customerForm/customerForm?type=edit&id=',
    record: (world) => customersOf(world).find(isOwn(world, false)),
    change: { remark: '周五来提车', wechat: 'wechat_2027', tags: [102, 302] },
    save: '保存',
  },
  lead: {
    route: '/pages/management/clueForm/clueForm?type=edit&id=',
    record: (world) => customersOf(world).find(isOwn(world, true)),
    change: { remark: '周五来提车', wechat: 'wechat_2027' },
    save: '保存',
  },
  'member of the staff': {
    route: '/pages/shop/newEmployeesForm/newEmployeesForm?type=edit&id=',
    record: (world) =>
      world.accounts.find(({ id, shop_id }) => shop_id === world.known(BOSS).shop_id && id !== world.known(BOSS).id),
    change: { name: '新名字', department_id: 2 },
    save: '保存',
  },
  'car on offer': {
    account: PROVIDER,
    route: '/pages/marketing/issueCar/issueCar?id=',
    record: (world) =>
      sourcesOf(world).find(({ shop_id, status }) => shop_id === world.known(PROVIDER).shop_id && status === 1),
    change: { purchase_price: 123400, remark: '降价了' },
    save: '编辑提交',
  },
  material: {
    route: '/pages/management/fodderDetail/fodderDetail?id=',
    record: (world) => materialsOf(world).find(({ account_id }) => account_id === world.known(BOSS).id),
    change: { content: '周末有优惠' },
    save: '保存',
  },
  'recommended model': {
    route: '/pages/marketing/modelsRecommendForm/modelsRecommendForm?type=edit&id=',
    record: (world) => recommendedOf(world).find(({ shop_id }) => shop_id === world.known(BOSS).shop_id),
    change: { recommend_price: 128_045, reason: '月底再降两千&#128663;' },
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
    change: { title: '国庆看车&#127881;', rule: '<p>5 &#60; 6</p>', end_time: 1_900_000_000 },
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
    record: (world) => world.store(world.known(BOSS).shop_id),
    change: { gongzhang_name: '晨光汽车', gongzhang_number: '622200001111', gongzhang_bank_name: '城西支行' },
    save: '保存',
    call: /bank/,
  },
}

for (const [name, { account = BOSS, route, record, change, save, call = /edit|update/i }] of Object.entries(forms))
  test.describe(name, () => {
    test.use({ account })
    test('a form that nobody has touched takes nothing back', async ({ page, open, world }) => {
      const edited = record(world)
      if (!edited) throw new Error(`The sample world has no such ${name}`)
      await open(route + edited.id)
      const button = shownPage(page).getByRole('button', { name: save, exact: true })
      await expect(button).toBeVisible()
      Object.assign(edited, change)
      // The phone has dropped the app meanwhile.
      await page.reload()
      const sent = world.requests.length
      await button.click()
      await expect.poll(() => world.requests.slice(sent).some(({ path }) => call.test(path))).toBe(true)
      expect(edited).toMatchObject(change)
    })
  })
