import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import MvrFilter from './mvr-filter.vue'

const menuList = [
  { title: '线索量', key: 'clue_num', type: 'orderly' as const },
  { title: '等级', key: 'grade', type: 'cut' as const },
  { title: '加入时间', key: 'create_time', type: 'cut' as const },
]

function open() {
  const slots = { grade: '<p>金牌</p>', create_time: '<p>本月</p>' }
  const filter = mount(MvrFilter, { props: { menuList }, slots, attachTo: document.body })
  const tap = (index: number) => filter.findAll('button')[index]?.trigger('click')
  const panels = () => filter.findAll('p').filter((panel) => panel.isVisible())
  return { filter, tap, shown: () => panels().map((panel) => panel.text()) }
}

test('a sort tab cycles through ascending, descending and unsorted', async () => {
  const { filter, tap } = open()
  for (let times = 0; times < 4; times++) await tap(0)
  const orders = ['asc', 'desc', '', 'asc'].map((orderly_type) => [{ key: 'clue_num', orderly_type }])
  expect(filter.emitted('orderlyClick')).toEqual(orders)
  expect(filter.emitted('close')).toBeUndefined()
})

test('only one panel is open at a time, and a second tap closes it', async () => {
  const { filter, tap, shown } = open()
  expect(shown()).toEqual([])
  await tap(1)
  expect(shown()).toEqual(['金牌'])
  await tap(2)
  expect(shown()).toEqual(['本月'])
  expect(filter.emitted('close')).toBeUndefined()
  await tap(2)
  expect(filter.emitted('menuItemClick')).toEqual([[1], [2]])
  expect(filter.emitted('close')).toHaveLength(1)
  expect(filter.find('[aria-expanded=true]').exists()).toBe(false)
})

test('the parent can set the title of a tab and close the panel', async () => {
  const { filter, tap } = open()
  await tap(1)
  Object.assign(filter.vm.titleList[1] ?? {}, { title: '金牌' })
  filter.vm.close()
  await tap(0)
  expect(filter.findAll('button').map((tab) => tab.text())).toEqual(['线索量', '金牌', '加入时间'])
  expect(filter.emitted('close')).toHaveLength(1)
})
