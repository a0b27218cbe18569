import { expect, test } from 'vitest'
import { amounts, choices, days, order, panel, useFilter } from './filter'

const states = [
  { name: '全部', value: '' },
  { name: '待交车', value: 4 },
  { name: '已交车', value: 5 },
]
const at = (page: number) => ({ page, limit: 10 })

test('the next page uses the filter of the first one, whatever was marked since', () => {
  const filter = useFilter({ more: panel('更多', { status: choices('状态', states) }) })
  const first = filter.ask(at(1))
  filter.choose('status', { name: '待交车', value: 4 })
  expect(filter.ask(at(2))).toEqual({ ...first, page: 2 })
  expect(filter.isSet('more')).toBe(false)
  expect(filter.ask(at(1)).status).toBe(4)
  expect(filter.isSet('more')).toBe(true)
})

test("fields that wait for 确定 don't apply before it, and an invalid panel changes nothing", () => {
  const filter = useFilter({
    order: order('创建时间', 'create_time'),
    more: panel(
      '更多',
      { status: choices('状态', states), total: amounts('金额'), time: days('时间') },
      { needsConfirm: true },
    ),
  })
  filter.choose('status', { name: '待交车', value: 4 })
  filter.enter('total', '5000,', '')
  filter.arrange('order', 'asc')
  const nothing = { status: '', total: '', time: '' }
  expect(filter.inSearch(at(1))).toEqual({ ...at(1), order: ['create_time', 'asc'], search: nothing })
  expect(filter.confirm('more')).toBe('请输入最高金额')
  expect(filter.ask().status).toBe('')
  filter.enter('total', '5000,9000', '5000,9000')
  expect(filter.confirm('more')).toBeUndefined()
  expect(filter.ask()).toMatchObject({ status: 4, total: '5000,9000' })
  filter.reset('more')
  expect(filter.inSearch(at(1))).toEqual({ ...at(1), order: ['create_time', 'asc'], search: nothing })
})

test.each([
  [undefined, false, 4, '待交车', '待交车'],
  ['asks', true, 4, '待交车', '待交车'],
  ['clears', true, '', '', '状态'],
  ['unmarks', true, 4, '', '待交车'],
] as const)('a second tap on a choice: %s', (again, asksAnew, value, marked, title) => {
  const filter = useFilter({ status: choices('状态', states, { again }) })
  const choice = { name: '待交车', value: 4 }
  expect(filter.choose('status', choice)).toBe(true)
  expect(filter.choose('status', choice)).toBe(asksAnew)
  expect([filter.ask().status, filter.textOf('status'), filter.titleOf('status')]).toEqual([value, marked, title])
})

test('of two fields that exclude each other, the last choice applies', () => {
  const filter = useFilter({
    status: choices('状态', states, { instead: 'rebate' }),
    more: panel(
      '更多',
      { rebate: choices('返佣', [{ name: '待返佣', value: 1 }], { instead: 'status' }) },
      { needsConfirm: true },
    ),
  })
  filter.choose('status', { name: '待交车', value: 4 })
  filter.apply('status')
  filter.choose('rebate', { name: '待返佣', value: 1 })
  expect(filter.ask()).toEqual({ status: 4, rebate: '' })
  filter.confirm('more')
  expect([filter.ask(), filter.titleOf('status')]).toEqual([{ status: '', rebate: 1 }, '状态'])
  filter.choose('status', { name: '全部', value: '' })
  filter.apply('status')
  expect(filter.ask()).toEqual({ status: '', rebate: '' })
})

test("a default choice that means all doesn't count as a filter", () => {
  const types = [
    { name: '全部', value: 0 },
    { name: '全款', value: 1 },
  ]
  const filter = useFilter({ type: choices('类型', () => types, { start: 0 }) })
  expect([filter.ask().type, filter.textOf('type'), filter.isSet('type')]).toEqual([0, '全部', false])
  filter.take('type', 1, '全款')
  expect([filter.ask().type, filter.titleOf('type'), filter.isSet('type')]).toEqual([1, '全款', true])
  filter.take('type', '')
  expect([filter.ask().type, filter.titleOf('type')]).toEqual([0, '类型'])
})

test('a menu set back to all shows its title and stays highlighted, and a permanent order only reverses', () => {
  const filter = useFilter({
    sort: order('发起时间', { '': 1, asc: 1, desc: 2 }, 'asc'),
    status: choices('状态', [{ name: '全部', value: 0 }, ...states.slice(1)], { start: 0, all: true }),
  })
  const shown = () => [filter.titleOf('status'), filter.isSet('status'), filter.isSet('sort')]
  expect([filter.ask(), shown()]).toEqual([{ sort: 1, status: 0 }, ['状态', false, false]])
  filter.choose('status', { name: '待交车', value: 4 })
  filter.arrange('sort', 'desc')
  expect([filter.ask(), shown()]).toEqual([{ sort: 2, status: 4 }, ['待交车', true, true]])
  filter.choose('status', { name: '全部', value: 0 })
  filter.arrange('sort', 'asc')
  expect([filter.ask(), shown()]).toEqual([{ sort: 1, status: 0 }, ['状态', true, false]])
})
