import { choices, days } from '@/components/lists/filter/filter'
import type { Choice } from '@/model/choices'

const sortings: Choice<string[]>[] = [
  { name: '智能排序', value: [] },
  { name: '创建时间由近到远', value: ['create_time', 'desc'] },
  { name: '创建时间由远到近', value: ['create_time', 'asc'] },
  { name: '最后跟进由近到远', value: ['last_follow_time', 'desc'] },
  { name: '最后跟进由远到近', value: ['last_follow_time', 'asc'] },
]
const byInterest: Choice<string[]>[] = [
  { name: '意向度从高到低', value: ['intention', 'desc'] },
  { name: '意向度从低到高', value: ['intention', 'asc'] },
]
const sorted = (list: Choice<string[]>[]) => choices('智能排序', list, { start: 0, as: 'rows' })
export const sortedLeads = sorted(sortings)
export const sortedCustomers = sorted([...sortings, ...byInterest])

export const EVERY = { name: '全部', value: '' }
export const WAITING = '待跟进'

export const followed = choices('跟进状态', [EVERY, { name: WAITING, value: 0 }, { name: '已跟进', value: 1 }], {
  start: 0,
  columns: 3,
})

export const created = days('创建时间')

const entryMethods = [EVERY, { name: '手动录入', value: 1 }, { name: '系统新增', value: 2 }]
export const enteredBy = (again?: 'unmarks') => choices('录入方式', entryMethods, { again })
