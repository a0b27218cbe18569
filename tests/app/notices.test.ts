import type { Page } from '@playwright/test'
import type { RunningServer } from '../../server'
import { activitiesOf, statusOf } from '../../server/areas/activity/activities'
import { admit } from '../../server/areas/auth/joining'
import { NOTICES } from '../../server/areas/communication/chats'
import { chatsOf } from '../../server/areas/communication/conversations'
import { announceVisit } from '../../server/areas/customer/arrivals'
import { addFollowUpTask } from '../../server/areas/customer/follows'
import { recycleNeglected, warnOwners } from '../../server/areas/customer/recycling'
import { sendDueReminders } from '../../server/areas/customer/reminders'
import { customersOf } from '../../server/areas/customer/sample'
import { book, WAITING } from '../../server/areas/finance/ledger'
import { applyStep, ordersOf as tradesOf } from '../../server/areas/guarantee/orders'
import { review } from '../../server/areas/home/review'
import { headOrdersOf } from '../../server/areas/receiveOrder/orders'
import { person, type OwnerIds } from '../../server/areas/shop/owners'
import { decide, submitApplication, type ApplicationType } from '../../server/areas/subAccount/applications'
import { notifySuccessor } from '../../server/areas/subAccount/transfers'
import { bookingsOf } from '../../server/areas/usedcar/bookings'
import { usedCarAt, usedCarsOf } from '../../server/areas/usedcar/cars'
import type { Order } from '../../server/areas/userOrder/records'
import { cancelUnpaid, openOrders, ordersOf } from '../../server/areas/userOrder/sample'
import { customerPays } from '../../server/areas/userOrder/workflow'
import { acceptsQuotes, wantedCarsOf } from '../../server/areas/xunche/wantedCars'
import { quote } from '../../server/areas/xuncheOffer/quotes'
import { Fields } from '../../server/fields'
import { phoneOf } from '../../server/people'
import { request as askAs } from '../../server/request.fixture'
import { DAY } from '../../server/sample'
import { SMS_CODE, type World } from '../../server/world'
import { RUNNING } from '../../src/model/activity'
import { stages, type Side, type TradeStage } from '../../src/model/guarantee'
import { AWAITS_CONTRACT, AWAITS_DEPOSIT, DELIVERED } from '../../src/model/order'
import { REVIEWED_BY_HEADQUARTERS } from '../../src/model/receiveOrder'
import { expect, expectRoute, shownPage, test } from '../helpers/phone'

const { boss, manager, salesperson, provider } = phoneOf
const applicant = phoneOf.applicant
const successor = '13800000102'

interface NoticeCase {
  event: string
  trigger: (world: World, server: RunningServer) => unknown
  opens: string
  shows: string | RegExp
}

const findRow = <Row>(rows: Row[], matches: (row: Row) => boolean): Row => {
  const row = rows.find(matches)
  if (!row) throw new Error('No such record in the sample data')
  return row
}

const isOf = (world: World, who: string, { sub_account_id }: OwnerIds) =>
  sub_account_id === world.requireAccount(who).id

/** Returns a trade of a buyer or seller, moved to the given stage. */
function tradeOf(world: World, who: string, side: Side, stage: TradeStage) {
  const trade = findRow(tradesOf(world), (one) => one[`${side}_account_id`] === world.requireAccount(who).id)
  return Object.assign(trade, stages[stage])
}

const simulate = (world: World, name: string, input: object = {}) =>
  findRow(world.simulatedEvents, (event) => event.name === name).run(new Fields(input))

const orderOf = (world: World, who: string, matches: (order: Order) => boolean) =>
  findRow(ordersOf(world), (order) => isOf(world, who, order) && matches(order))

/** Creates a request of the salesperson to the boss. */
function submitRequest(world: World, type: ApplicationType, relation_id: number, content = '', form = {}) {
  const { id: sub_account_id, shop_id } = world.requireAccount(salesperson)
  return submitApplication(world, { type, relation_id, sub_account_id, shop_id, content, param: JSON.stringify(form) })
}
function decideRequest(
  world: World,
  type: ApplicationType,
  about: number,
  verdict: 'agree' | 'refuse',
  given: object,
  form = {},
) {
  expect(decide(world, submitRequest(world, type, about, '', form), verdict, new Fields(given))).toBeUndefined()
}

/** Returns a customer of an employee, without open orders. */
const customerOf = (world: World, who: string) =>
  findRow(
    customersOf(world),
    (one) => isOf(world, who, one) && !one.is_temporary && openOrders(world, one).length === 0,
  )

const SOLD = '/pages/client/sellDanbaobusiness/sellDanbaobusiness'
const BOUGHT = '/pages/client/buyDanbaobusinessDetail/buyDanbaobusinessDetail'
const ORDER = '/pages/management/orderDetail/orderDetail'
const CUSTOMER = '/pages/management/customerDetail/customerDetail'
const BACKLOG = '/pages/usedcar/workBacklog/workBacklog'

/** Notices by receiver. Each event that creates a notice has a line here. */
const notices: Record<string, NoticeCase[]> = {
  [boss]: [
    {
      event: "the platform has checked the store's papers",
      trigger: (world) => review(world, boss, 'company', 'pass'),
      opens: '/pages/mine/setting/safetyInfo/safetyInfo',
      shows: /企业认证\s*已认证/,
    },
    {
      event: 'a withdrawal is refused',
      trigger(world) {
        const { shop_id } = world.requireAccount(boss)
        const source = { action: '提现到银行卡', finance_type: 'pay', amount_source: 'platform' } as const
        book(world, { shop_id, amount: 800, status: WAITING, ...source })
        return simulate(world, 'refusePayOut', { reason: '银行账号有误' })
      },
      opens: '/pages/mine/dealDetail/dealDetail',
      shows: '银行账号有误',
    },
    {
      event: 'a partner refers a customer',
      trigger: (world) => simulate(world, 'bringCustomer', { partner: 90001, name: '甄友谊', phone: '13911112222' }),
      opens: '/pages/management/clueDetail/clueDetail',
      shows: '合伙人推荐',
    },
    {
      event: 'a lead is expected at the store',
      trigger(world) {
        const [lead] = customersOf(world)
        const [arrival_time, remind_time] = [world.now() + 3600, world.now()]
        if (lead)
          announceVisit(world, lead, world.requireAccount(boss), { arrival_time, remind_time, remark: '带家人来' })
        sendDueReminders(world)
      },
      opens: '/pages/mine/pushHandle/appointmentToStore',
      shows: '带家人来',
    },
    {
      event: 'a customer signs up for an activity',
      trigger(world) {
        const activity = findRow(activitiesOf(world), (one) => statusOf(world, one) === RUNNING)
        activity.sub_account_id = world.requireAccount(boss).id
        simulate(world, 'signUpForActivity', { activity: activity.id })
      },
      opens: '/pages/marketing/storeActivityStat/storeActivityStat',
      shows: '所属销售：林晓禾',
    },
    {
      event: 'the platform answers feedback',
      trigger: (world) => simulate(world, 'replyToFeedback', { account: boss, text: '下个版本就有' }),
      opens: '/pages/mine/feedbackHistory/feedbackHistory',
      shows: '下个版本就有',
    },
    {
      event: 'headquarters refuses an order',
      trigger(world) {
        const order = findRow(headOrdersOf(world), ({ status }) => status === REVIEWED_BY_HEADQUARTERS)
        order.sub_account_id = world.requireAccount(boss).id
        simulate(world, 'answerReceiveOrder', { id: order.id, verdict: 'refuse', reason: '身份证照片不清晰' })
      },
      opens: '/pages/shop/collectSingleEdit/collectSingleEdit',
      shows: '待门店处理',
    },
    {
      event: 'a referred dealer joins',
      trigger: (world) => simulate(world, 'answerReferral', { phone: '13600001010', outcome: '已联营' }),
      opens: '/pages/shop/peerInto/peerInto',
      shows: '已联营',
    },
    {
      event: 'a customer comments on a post',
      trigger: (world) => simulate(world, 'commentCircle', { account: boss, text: '还有白色吗' }),
      opens: '/pages/management/replyComment/replyComment',
      shows: '还有白色吗',
    },
    {
      event: 'a private seller offers a car',
      trigger: (world) => simulate(world, 'sellPrivateCar', { account: boss }),
      opens: '/pages/client/usedCarDetail/usedCarDetail',
      shows: '姚先生',
    },
    {
      event: 'an employee requests a permission',
      trigger: (world) => submitRequest(world, 'permission_application', 6, '苏小棠申请「车型推荐」权限'),
      opens: BACKLOG,
      shows: '苏小棠申请「车型推荐」权限',
    },
  ],
  [manager]: [
    {
      event: 'a colleague transfers a customer',
      async trigger(world, server) {
        const { id } = customerOf(world, salesperson)
        const form = { type: 'shop_customer', relationIDs: [id], accountID: world.requireAccount(manager).id }
        await askAs(server, salesperson, 'subAccount/transfer', form)
      },
      opens: CUSTOMER,
      shows: '待跟进',
    },
    {
      event: 'the boss transfers a viewing',
      async trigger(world, server) {
        const accountID = world.requireAccount(manager).id
        const { id, resource_id } = findRow(
          bookingsOf(world),
          ({ owner_id }) => owner_id === world.requireAccount(boss).id,
        )
        const form = { type: 'shop_used_car_resource_order', relationIDs: [id], accountID }
        await askAs(server, boss, 'subAccount/transfer', form)
        const { messages } = chatsOf(world).conversation(accountID, { id: 0, type: NOTICES }, 'system')
        expect(messages.at(-1)?.content).toContain(usedCarAt(world, resource_id)?.carxing.fullname)
      },
      opens: '/pages/mine/bookLookcar/bookLookcar',
      shows: '客户所属陈一诺',
    },
    {
      event: 'a used car with a booked viewing is taken off sale',
      async trigger(world, server) {
        const dealer = world.requireAccount(phoneOf.dealer)
        const { id: resourceID } = findRow(
          usedCarsOf(world),
          ({ shop_id, status }) => shop_id === dealer.shop_id && status === 1,
        )
        await askAs(server, manager, 'usedcar/shopMakeAppointment', { resourceID })
        await askAs(server, dealer, 'usedcar/cancelResource', { resourceID })
        expect(bookingsOf(world)[0]?.status).toBe(4)
      },
      opens: '/pages/usedcar/usedcarDetail/usedcarDetail',
      shows: '已下架',
    },
    {
      event: 'a store cancels a viewing',
      async trigger(world, server) {
        const dealer = world.requireAccount(phoneOf.dealer)
        const { id: resourceID } = findRow(
          usedCarsOf(world),
          ({ shop_id, status }) => shop_id === dealer.shop_id && status === 1,
        )
        await askAs(server, manager, 'usedcar/shopMakeAppointment', { resourceID })
        const form = { appointmentID: bookingsOf(world)[0]?.id, status: 4 }
        await askAs(server, dealer, 'usedcar/editShopAppointmentStatus', form, 'PUT')
      },
      opens: '/pages/usedcar/usedcarDetail/usedcarDetail',
      shows: '预约看车',
    },
    {
      event: 'the boss transfers a trade',
      async trigger(world, server) {
        const { id } = tradeOf(world, boss, 'buyer', 'signed')
        const form = {
          type: 'car_order_shop_danbao_buyer',
          relationIDs: [id],
          accountID: world.requireAccount(manager).id,
        }
        await askAs(server, boss, 'subAccount/transfer', form)
      },
      opens: BOUGHT,
      shows: '联系人陈一诺',
    },
    {
      event: 'a follow-up is due',
      trigger(world) {
        addFollowUpTask(world, customerOf(world, manager), world.requireAccount(manager), '问问试驾感受', world.now())
        sendDueReminders(world)
      },
      opens: CUSTOMER,
      shows: '客户跟进',
    },
    {
      event: "the boss approves a colleague's order for a customer of this employee",
      trigger(world) {
        const { id, phone, customer_name: username } = customerOf(world, manager)
        const car = { business_type: 'new_car', carxing_name: '澄途 行川', order_price: 147_800, deposit: 5000 }
        decideRequest(world, 'user_order_audit', id, 'agree', {}, { username, phone, ...car })
      },
      opens: CUSTOMER,
      shows: '去联系',
    },
    {
      event: "the boss approves a colleague's order for a lead, which then changes its owner",
      trigger(world) {
        const lead = findRow(customersOf(world), (one) => isOf(world, manager, one) && one.is_temporary === 1)
        const { id, phone, customer_name: username } = lead
        const car = { business_type: 'new_car', carxing_name: '澄途 行川', order_price: 147_800, deposit: 5000 }
        decideRequest(world, 'user_order_audit', id, 'agree', {}, { username, phone, ...car })
      },
      opens: '/pages/management/clueDetail/clueDetail',
      shows: /^(?!.*编辑线索).*线索来源/s,
    },
    {
      event: 'a customer will return to the pool in three days',
      trigger(world) {
        Object.assign(customerOf(world, manager), { follows: [], update_time: world.now() - 4 * DAY })
        warnOwners(world, 60)
      },
      opens: CUSTOMER,
      shows: '待跟进',
    },
    {
      event: 'a neglected customer returns to the pool',
      trigger(world) {
        Object.assign(customerOf(world, manager), { follows: [], update_time: world.now() - 8 * DAY })
        recycleNeglected(world)
      },
      opens: CUSTOMER,
      shows: '领取',
    },
    {
      event: 'a provider sends a quote for a requested car',
      trigger(world) {
        const search = findRow(wantedCarsOf(world), (one) => acceptsQuotes(world, one) && isOf(world, manager, one))
        quote(world, search, person(world, provider), { remark: '现车在店' })
      },
      opens: '/pages/client/myXuncheDetail/myXuncheDetail',
      shows: '现车在店',
    },
    {
      event: 'the seller signs a guaranteed trade',
      trigger: (world) => applyStep(world, tradeOf(world, manager, 'buyer', 'paid'), 'sign'),
      opens: BOUGHT,
      shows: '确认提车',
    },
  ],
  [provider]: [
    {
      event: 'the deposit of a guaranteed trade is paid',
      trigger: (world) => applyStep(world, tradeOf(world, provider, 'seller', 'unpaid'), 'payment'),
      opens: SOLD,
      shows: '拒绝交易并退还定金',
    },
    {
      event: 'the platform ends a trade for the buyer',
      trigger: (world) => applyStep(world, tradeOf(world, provider, 'seller', 'refundRequested'), 'endTrade'),
      opens: SOLD,
      shows: '买家信息',
    },
  ],
  [salesperson]: [
    {
      event: 'the boss transfers a trade to a colleague',
      async trigger(world, server) {
        const trade = tradeOf(world, boss, 'buyer', 'signed')
        trade.buyer_account_id = world.requireAccount(salesperson).id
        const form = {
          type: 'car_order_shop_danbao_buyer',
          relationIDs: [trade.id],
          accountID: world.requireAccount(manager).id,
        }
        await askAs(server, boss, 'subAccount/transfer', form)
      },
      opens: BOUGHT,
      shows: '联系人陈一诺',
    },
    {
      event: 'a customer pays',
      trigger(world) {
        const order = orderOf(world, salesperson, ({ status }) => status === AWAITS_CONTRACT)
        order.status = AWAITS_DEPOSIT
        for (const deposit of order.collections) deposit.pay_time = 0
        customerPays(world, order)
      },
      opens: ORDER,
      shows: '待确认合同',
    },
    {
      event: 'a customer cancels an order before paying',
      trigger: (world) =>
        cancelUnpaid(
          world,
          orderOf(world, salesperson, ({ status }) => status === AWAITS_DEPOSIT),
        ),
      opens: ORDER,
      shows: '已取消',
    },
    {
      event: 'the boss approves a rebate',
      trigger(world) {
        const order = orderOf(world, salesperson, ({ status }) => status === DELIVERED)
        Object.assign(order, { partner_id: 90004, commission_id: 0 })
        decideRequest(world, 'user_order_commission', order.id, 'agree', { param: { commission: 880 } })
      },
      opens: ORDER,
      shows: '已返佣',
    },
    {
      event: 'the boss refuses a permission',
      trigger: (world) => decideRequest(world, 'permission_application', 6, 'refuse', { reason: '先完成培训' }),
      opens: BACKLOG,
      shows: '先完成培训',
    },
  ],
  [successor]: [
    {
      event: 'the work of a leaving colleague is transferred',
      trigger: (world) => notifySuccessor(world, world.requireAccount(salesperson), world.requireAccount(successor)),
      opens: '/pages/main/workbench/workbench',
      shows: '客户管理',
    },
  ],
  [phoneOf.providerStaff]: [
    {
      event: 'the boss transfers the store',
      async trigger(world, server) {
        await askAs(server, provider, 'subAccountAuth/transferAuthVerifyCode', {})
        const form = { receiveID: world.requireAccount(phoneOf.providerStaff).id, code: SMS_CODE }
        await askAs(server, provider, 'subAccountAuth/transferAuth', form)
      },
      opens: '/pages/mine/setting/safetyInfo/safetyInfo',
      shows: /身份认证\s*待上传/,
    },
  ],
  [applicant]: [
    {
      event: 'a store accepts an applicant',
      trigger: (world) => admit(world, applicant, 'pass'),
      opens: '/pages/main/mine/mine',
      shows: '销售顾问',
    },
  ],
}

const noticesRow = (screen: Page) => shownPage(screen).locator('.conversation').filter({ hasText: '系统通知' })

for (const [who, cases] of Object.entries(notices)) {
  test(`each notice of ${who} opens its page`, async ({ openAs, world, server }) => {
    // The first event happens while the phone is off.
    let screen: Page | undefined
    chatsOf(world).readAll(world.requireAccount(who).id)
    for (const { event, trigger, opens, shows } of cases) {
      await test.step(event, async () => {
        await trigger(world, server)
        screen ??= await openAs(who)
        await expect(noticesRow(screen).locator('.badge')).toHaveText('1')
        await noticesRow(screen).click()
        await shownPage(screen).getByRole('button', { name: '查看详情' }).first().click()
        await expectRoute(screen, opens)
        await expect(shownPage(screen)).toContainText(shows)
        if (event === cases.at(-1)?.event) return
        // Wait until the notice is marked as read, or the next one would be as well.
        await Promise.all([screen.waitForResponse(/readMessage/), screen.goBack()])
        await screen.goBack()
      })
    }
  })
}

test('a notice tapped while the app is closed opens its page, with the messages below', async ({
  page,
  open,
  world,
}) => {
  const location = `${BOUGHT}?orderID=${tradeOf(world, boss, 'buyer', 'signed').id}`
  const tap = (location: string) => {
    const detail = { content: '', payload: { location } }
    const listen = window.addEventListener.bind(window)
    // The phone delivers the tap as soon as the app listens.
    window.addEventListener = (...notices: Parameters<typeof listen>) => {
      listen(...notices)
      if (notices[0] === 'phone:tap') window.dispatchEvent(new CustomEvent('phone:tap', { detail }))
    }
  }
  await page.addInitScript(tap, location)
  await open()
  await expectRoute(page, BOUGHT)
  await expect(shownPage(page)).toContainText('确认提车')
  await page.goBack()
  await expectRoute(page, '/pages/main/message/message')

  // The count of pending requests updates while the page is open.
  const workbench = shownPage(page).locator('.tab-bar').getByRole('button', { name: '工作台' })
  await expect(workbench).toContainText(/\d/)
  const before = await workbench.innerText()
  submitRequest(world, 'permission_application', 6)
  await expect(workbench).not.toHaveText(before, { useInnerText: true })
  await noticesRow(page).click()
  await shownPage(page).locator('.notice').first().waitFor()
  submitRequest(world, 'permission_application', 6, '还缺一个权限')
  await expect(shownPage(page).locator('.notice').first()).toContainText('还缺一个权限')
  await page.goBack()
  await expect(noticesRow(page).locator('.badge')).toHaveCount(0)
})
