// @vitest-environment node
import { afterEach, beforeEach, expect, test } from 'vitest'
import { plus } from '../../../src/model/money'
import { AWAITS_DELIVERY, isTradeIn } from '../../../src/model/order'
import { searchTimeOf, workPeriods } from '../../../src/model/report'
import { taskKinds } from '../../../src/model/teamTask'
import { createWorld } from '../../create-world'
import { startServer, type RunningServer } from '../../index'
import { phoneOf } from '../../people'
import { request } from '../../request.fixture'
import { DAY } from '../../sample'
import type { World } from '../../world'
import { announceVisit } from '../customer/arrivals'
import { customersOf } from '../customer/sample'
import { taskOf } from '../teamtask'
import { ordersOf } from '../userOrder/sample'

/** A Thursday. */
const NOW = Date.parse('2026-12-17T15:00:00+08:00')

const OPENED_TODAY = '13800000042'

let now: number
let world: World
let server: RunningServer
beforeEach(async () => {
  now = NOW
  world = createWorld({ now: () => now })
  server = await startServer({ world })
})
afterEach(() => server.close())

const call = async <Data>(phone: string, path: string, body?: object) =>
  (await request<Data>(server, phone, path, body)).data

test('the counts of a report match the lists for the same days', async () => {
  const days = ['2026-12-01', '2026-12-31'].map((day) => Date.parse(`${day}T00:00:00+08:00`) / 1000).join()
  const listed = async (...paths: string[]) => {
    let total = 0
    for (const path of paths) {
      const search = path.startsWith('userOrder') ? { createTime: days } : { create_time: days }
      total += (await call<{ total: number }>(phoneOf.boss, path, { page: 1, limit: 1, search })).total
    }
    return total
  }
  const month = workPeriods[2] && searchTimeOf(workPeriods[2], new Date(NOW))
  const report = await call<Record<string, number>>(
    phoneOf.boss,
    `statistics/businessReport?subAccountID=1&departmentID=0&searchTime=${month}`,
  )
  expect(report.customer_num).toBe(await listed('customer/list', 'customer/subordinateList', 'customer/poolList'))
  expect(report.clue_num).toBe(await listed('clueV2/list', 'clueV2/subordinateList', 'clueV2/poolList'))
  expect(report.contract_order_num).toBe(await listed('userOrder/list', 'userOrder/subordinateList'))
  expect(report.contract_order_total_amount).toBeGreaterThan(0)
  const lines = await call<{ data: Record<string, number> }[]>(
    phoneOf.boss,
    `statistics/reportDepartmentLineChart?type=month&searchTime=${month}`,
  )
  expect(plus(...lines.flatMap(({ data }) => Object.values(data)))).toBe(report.contract_order_total_amount)

  const { brief } = await call<{ brief: Record<string, number> }>(
    phoneOf.boss,
    'saleReport?departmentID=0&subAccountID=0&dateType=3',
  )
  expect(brief).toMatchObject({ customer_num: report.customer_num, user_order_num: report.contract_order_num })

  const year = `saleReport?departmentID=0&subAccountID=${world.requireAccount(phoneOf.boss).id}&dateType=7`
  const { card } = await call<{ card: Record<string, number> }>(phoneOf.boss, year)
  const { PV } = await call<{ PV: number }>(phoneOf.boss, 'card/statistic')
  expect(card.card_visit_num).toBe(PV)
})

test('results stay with their day, department and employee after a handover', async () => {
  const [boss, seller] = [phoneOf.boss, phoneOf.salesperson].map((phone) => world.requireAccount(phone))
  const own = ({ sub_account_id }: { sub_account_id: number }) => sub_account_id === seller?.id
  const lead = customersOf(world).find((one) => own(one) && one.is_temporary && one.create_time > NOW / 1000 - 5 * DAY)
  const order = ordersOf(world).find((one) => own(one) && one.status === AWAITS_DELIVERY)
  if (!seller || !lead || !order) throw new Error('The sample lacks a lead or an order')
  const report = async (days: string, department = 0) => {
    const asked = `subAccountID=${boss?.id}&departmentID=${department}&searchTime=${days}`
    const counts = await call<Record<string, number>>(phoneOf.boss, `statistics/businessReport?${asked}`)
    const { list } = await call<{ list: { name: string; total: number }[] }>(
      phoneOf.boss,
      `statistics/rankingList?${asked}&type=contract_order_total_amount`,
    )
    const sold = counts.contract_order_total_amount
    expect(plus(...list.map(({ total }) => total))).toBe(sold)
    return { ...counts, sold, best: list[0]?.name }
  }
  const [december, january] = ['20261201,20261231', '20270101,20270131']
  const before = await report(december)

  now = Date.parse('2027-01-01T10:00:00+08:00')
  const arrivalID = announceVisit(world, lead, seller, {
    arrival_time: NOW / 1000,
    remind_time: NOW / 1000,
    remark: '',
  })
  await call(seller.phone, 'clueV2/confirmArrival', { arrivalID })
  await call(seller.phone, 'userOrder/delivery', { id: order.id })
  now += 3600_000
  const { name, head_image: headImage, position_id: positionID, id: accountID } = seller
  await call(phoneOf.boss, 'subAccount/batchTransferV2', { originalAccountID: accountID, accountID: boss?.id })
  await call(phoneOf.boss, 'subAccount/editAccount', { accountID, name, headImage, positionID, departmentID: 2 })
  expect(seller.department_id).toBe(2)

  expect(await report(december)).toEqual(before)
  const sold = isTradeIn(order) ? order.order_price : order.contract?.total_amount
  const sale = { customer_num: 1, clue_num: 0, sold, best: name }
  expect([await report(january), await report(january, 1)]).toMatchObject([sale, sale])
  expect(await report(january, 2)).toMatchObject({ customer_num: 0, sold: 0 })
  const stages = await call<{ name: string; done: number }[]>(phoneOf.boss, 'statistics/teamWorkChart?dateType=3')
  expect(stages.map(({ done }) => done)).toEqual([0, 1, 1, 1])
})

test('results are compared with the targets that were set', async () => {
  const goals = async (phone: string, period: number) =>
    (await call<{ goal: number }[]>(phone, `statistics/teamWorkChart?dateType=${period}`)).map(({ goal }) => goal)
  const [YEAR, MONTH] = [1, 3]
  expect(await goals(OPENED_TODAY, MONTH)).toEqual([0, 0, 0, 0])

  const { shop_id } = world.requireAccount(OPENED_TODAY)
  taskOf(world, shop_id, { year: 2026, month: 12 }, 0).turnover = 3
  Object.assign(taskOf(world, shop_id, { year: 2026, month: 11 }, 0), { turnover: 2, arrival_num: 5, clue_num: 40 })
  expect(await goals(OPENED_TODAY, MONTH)).toEqual([80, 20, 10, 3])
  expect(await goals(OPENED_TODAY, YEAR)).toEqual([120, 20, 15, 5])

  // An employee who sees only their own work has only their own target.
  const seller = world.requireAccount(phoneOf.salesperson)
  taskOf(world, seller.shop_id, { year: 2026, month: 12 }, taskKinds.person, seller.id).turnover = 3
  expect(await goals(seller.phone, MONTH)).toEqual([80, 20, 10, 3])
})

test('the parts of a report add up to its total', async () => {
  const scope = 'departmentID=1&subAccountID=0&dateType=7&type=customer'
  const { top, chart, pie_chart } = await call<{
    top: { range_total2: number }
    chart: { bottom: string[]; series: { data: number[] }[] }
    pie_chart: { value: number }[]
  }>(phoneOf.boss, `saleReport/detail?${scope}`)
  const { data: rows } = await call<{ data: { done: number }[] }>(phoneOf.boss, `saleReport/statsList?${scope}`)
  const sum = (counts: number[] = []) => counts.reduce((all, count) => all + count, 0)
  expect(chart.bottom).toHaveLength(12)
  expect(chart.series[0]?.data.every((count) => count > 0)).toBe(true)
  expect([
    sum(chart.series[0]?.data),
    sum(pie_chart.map(({ value }) => value)),
    sum(rows.map(({ done }) => done)),
  ]).toEqual(Array(3).fill(top.range_total2))
})

test('employees without access to reports see only their own results', async () => {
  const counts = (phone: string) =>
    call<{ list: { name: string }[] }>(
      phone,
      'statistics/rankingList?subAccountID=1&departmentID=0&searchTime=20261201,20261231&type=customer_num',
    )
  expect((await counts(phoneOf.salesperson)).list.map(({ name }) => name)).toEqual(['苏小棠'])
  expect((await counts(phoneOf.manager)).list.length).toBeGreaterThan(10)
})
