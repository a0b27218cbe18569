// @vitest-environment node
import { afterEach, beforeEach, expect, test } from 'vitest'
import { plus } from '../../../src/model/money'
import { searchTimeOf, workPeriods } from '../../../src/model/report'
import { ask } from '../../ask.fixture'
import { startServer, type RunningServer } from '../../index'
import { createWorld } from '../../create-world'
import { type World } from '../../world'
import { phoneOf } from '../../people'

/** A Thursday. */
const NOW = Date.parse('2026-12-17T15:00:00+08:00')

let world: World
let server: RunningServer
beforeEach(async () => {
  world = createWorld({ now: () => NOW })
  server = await startServer({ world })
})
afterEach(() => server.close())

const call = async <Data>(phone: string, path: string, body?: object) =>
  (await ask<Data>(server, phone, path, body)).data

test('what a report counts is as long as the lists of the same days', async () => {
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
})

test('the parts of a report make up its whole', async () => {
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

test('who may not see the reports counts his own work alone', async () => {
  const counts = (phone: string) =>
    call<{ list: { name: string }[] }>(
      phone,
      'statistics/rankingList?subAccountID=1&departmentID=0&searchTime=20261201,20261231&type=customer_num',
    )
  expect((await counts(phoneOf.salesperson)).list.map(({ name }) => name)).toEqual(['苏小棠'])
  expect((await counts(phoneOf.manager)).list.length).toBeGreaterThan(10)
})
