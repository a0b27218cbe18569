import { expect, test } from 'vitest'
import {
  blankDetail,
  blankMonth,
  computeFunnel,
  noRates,
  ownRateOf,
  percentOf,
  rateFrom,
  ratesAround,
  ratesFrom,
  rowsOf,
  startOf,
  yearsOf,
  type Funnel,
  type Rates,
} from './teamTask'

const funnel = (turnover: number | string, arrival_num: number | string, customer_num: number, clue_num: number) => ({
  turnover,
  arrival_num,
  customer_num,
  clue_num,
})
const rates = <Of>(arrival_to_turnover: Of, customer_to_arrival: Of, clue_to_customer: Of) => ({
  arrival_to_turnover,
  customer_to_arrival,
  clue_to_customer,
})
const usual = rates(0.3, 0.5, 0.25)

test.each<[string, Funnel, Rates, Funnel]>([
  ['each step from the rounded number before', funnel(10, 0, 0, 0), usual, funnel(10, 34, 68, 272)],
  ['without rounding errors', funnel(21, 0, 0, 0), rates(0.7, 0.1, 1), funnel(21, 30, 300, 300)],
  ['nothing typed', funnel('', 34, 68, 272), usual, funnel('', 0, 0, 0)],
  ['a rate of 0 keeps the count', funnel(9, 34, 68, 272), rates(0, 0.5, 0.25), funnel(9, 34, 68, 272)],
])('computes a funnel: %s', (_what, before, by, after) => expect(computeFunnel(before, by)).toEqual(after))

test.each<[string, Funnel, Rates]>([
  ['truncated to four decimals', funnel(3, '7', 68, 272), { ...usual, arrival_to_turnover: '0.4285' }],
  ['unchanged if the count is empty', funnel(3, '', 68, 272), usual],
  ['unchanged if it would be 0', funnel(1, '99999', 68, 272), usual],
])('a changed count changes the rate after it: %s', (_what, counts, after) =>
  expect(ratesFrom(counts, usual, ownRateOf.arrival_num, 4)).toEqual(after),
)

test("a changed count changes the store's rates on both sides, with three decimals", () => {
  expect(ratesFrom(funnel(100, '500', 668, 2672), usual, ratesAround.arrival_num, 3)).toEqual({
    ...usual,
    arrival_to_turnover: '0.2',
    customer_to_arrival: '0.748',
  })
  expect(ratesFrom(funnel(2, 3, 3, 3), usual, ratesAround.clue_num, 3)).toEqual({ ...usual, clue_to_customer: '1' })
})

test("a task starts with its saved values, else with its own rates, else with the store's", () => {
  const saved = startOf({ ...blankDetail, ...funnel(10, 30, 60, 240), turnover: 10, arrival_num: 30 }, usual)
  expect(saved).toEqual({ funnel: funnel(10, 30, 60, 240), rates: rates('0.3333', '0.5', '0.25') })
  expect(computeFunnel({ ...saved.funnel, turnover: '20' }, saved.rates)).toEqual(funnel('20', 61, 122, 488))
  expect(startOf({ ...blankDetail, turnover: 10, ...rates(0.5, 0.5, 0.5) }, usual).funnel).toEqual(
    funnel(10, 20, 40, 80),
  )
  expect(startOf({ ...blankDetail, turnover: 10 }, usual).funnel).toEqual(funnel(10, 34, 68, 272))
  expect(startOf({ ...blankDetail, turnover: 10 }, noRates).funnel).toMatchObject({ arrival_num: '', clue_num: '' })
})

test('shows rates in percent', () => {
  expect([0.25, 0.333, 0.748, 0].map(percentOf)).toEqual(['25', '33.3', '74.8', ''])
  expect(['40', '33.33', '', '0', '.'].map(rateFrom)).toEqual([0.4, 0.3333, undefined, undefined, undefined])
})

test('groups months by ascending year, with rows that depend on their first task', () => {
  const months = [
    [2027, 1],
    [2026, 12],
    [2026, 11],
  ].map(([year = 0, month = 0]) => ({ ...blankMonth, year, month }))
  expect(yearsOf(months).map((one) => [one.year, one.months.map(({ month }) => month)])).toEqual([
    [2026, [12, 11]],
    [2027, [1]],
  ])
  const task = (task_type: number, name = '') => ({
    id: 1,
    task_type,
    turnover: 0,
    department: { id: 1, name },
    account: { name: '' },
  })
  const names = (...detail: ReturnType<typeof task>[]) => rowsOf({ ...blankMonth, detail }).map(({ name }) => name)
  expect(names(task(0), task(1, '一部'), task(1), task(2))).toEqual(['全公司', '一部', '暂无部门'])
  expect(names(task(1, '一部'), task(2), task(0))).toEqual(['一部', '员工1'])
  expect(names()).toEqual([])
})
