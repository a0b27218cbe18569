import { expect, test } from 'vitest'
import {
  barsOf,
  behaviourPeriods,
  chartOf,
  groupsOf,
  reachedOf,
  searchTimeOf,
  shareOfLeader,
  targetFrom,
  workPeriods,
} from './report'

const on = (day: string, periods: typeof workPeriods) =>
  Object.fromEntries(periods.map((period) => [period.name, searchTimeOf(period, new Date(`${day}T12:00:00`))]))

test('periods cover whole days, across years and on Sundays', () => {
  expect(on('2027-01-01', workPeriods)).toEqual({
    今年: '20270101,20271231',
    本季度: '20270101,20270331',
    本月: '20270101,20270131',
    本周: '20261228,20270103',
    上周: '20261221,20261227',
  })
  expect(on('2026-11-29', workPeriods)).toMatchObject({ 本周: '20261123,20261129', 上周: '20261116,20261122' })
  expect(on('2027-01-31', behaviourPeriods)).toEqual({
    本周: '20270125,20270131',
    上周: '20270118,20270124',
    本月: '20270101,20270131',
    上月: '20261201,20261231',
    本季度: '20270101,20270331',
    上季度: '20261001,20261231',
    本年: '20270101,20271231',
    上年: '20260101,20261231',
  })
})

const stage = (goal: number, done: number) => ({ name: '', goal, done })

test.each([
  [
    'exceeded goals end in orange',
    true,
    [stage(300, 420), stage(100, 150)],
    [
      [514, 420, false],
      [150, 100, true],
    ],
  ],
  [
    'long bars share one scale',
    true,
    [stage(1200, 300), stage(600, 150)],
    [
      [514, 100, false],
      [200, 50, false],
    ],
  ],
  [
    'far exceeded goals stay in the chart',
    true,
    [stage(1200, 0), stage(600, 2400)],
    [
      [514, 0, false],
      [590, 200, true],
    ],
  ],
  [
    'no goals yet',
    true,
    [stage(0, 9), stage(0, 3)],
    [
      [514, 9, false],
      [514, 3, false],
    ],
  ],
  [
    'a week has no goals',
    false,
    [stage(0, 20), stage(0, 900)],
    [
      [514, 20, false],
      [514, 514, false],
    ],
  ],
])('stage bars: %s', (_, withGoals, stages, bars) => {
  expect(barsOf(stages, withGoals).map(({ whole, part, isBeyond }) => [whole, part, isBeyond])).toEqual(bars)
})

test('ignores unset and invalid targets, and shows no ring without one', () => {
  expect([undefined, '', '0', 'abc', '-5', '250000'].map(targetFrom)).toEqual([...Array(5).fill(''), '250000'])
  expect([reachedOf(150000, '100000')?.text, reachedOf(0, '100000')?.text]).toEqual(['150.0%', '0%'])
  expect([reachedOf(5, ''), reachedOf(5, '0')]).toEqual([undefined, undefined])
})

test('compares staff with the first one, and takes the labels from the first line', () => {
  expect([shareOfLeader([8, 4, 0]), shareOfLeader([0, 0]), shareOfLeader([])]).toEqual([[100, 50, 0], [100, 0], []])
  expect(chartOf([{ name: '一部', data: { '1日': 3, '2日': 0 } }])).toEqual({
    names: ['1日', '2日'],
    series: [{ name: '一部', data: [3, 0] }],
  })
  expect(chartOf([])).toEqual({ names: [], series: [] })
})

test('splits amounts into groups of digits', () => {
  expect([5184000, '980.5', 0].map(groupsOf)).toEqual([
    { groups: ['5', '184', '000'], part: '' },
    { groups: ['980'], part: '.5' },
    { groups: ['0'], part: '' },
  ])
})
