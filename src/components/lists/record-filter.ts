import { reactive } from 'vue'
import type { Asked } from '@/runtime/ui'

type SearchValue = string | number | (string | number)[]

export interface FilterChoice {
  name: string
  value: SearchValue
}

/** What the last panel asks for: one of some choices or, without any, a span of days. */
interface FilterSection {
  key: string
  title: string
  choices?: FilterChoice[]
}

export interface Sorting {
  name: string
  order: string[]
}

interface FilterSetup {
  /** A panel with ways to sort, or a menu that switches one of them through. */
  sort: Sorting[] | { title: string; key: string }
  /** Gives the bar the menu 跟进状态; the value is what the page was opened with. */
  isFollow?: string
  /** A second tap on a choice takes its mark away, and not its value; or the `marksStay`. */
  more: { title: string; sections: FilterSection[]; marksStay?: boolean }
}

const sortings: Sorting[] = [
  { name: '智能排序', order: [] },
  { name: '创建时间由近到远', order: ['create_time', 'desc'] },
  { name: '创建时间由远到近', order: ['create_time', 'asc'] },
  { name: '最后跟进由近到远', order: ['last_follow_time', 'desc'] },
  { name: '最后跟进由远到近', order: ['last_follow_time', 'asc'] },
]
export const leadSortings = sortings
export const customerSortings: Sorting[] = [
  ...sortings,
  { name: '意向度从高到低', order: ['intention', 'desc'] },
  { name: '意向度从低到高', order: ['intention', 'asc'] },
]

export const followChoices = [
  { name: '全部', value: '' },
  { name: '待跟进', value: 0 },
  { name: '已跟进', value: 1 },
]

export const createdBetween: FilterSection = { key: 'create_time', title: '创建时间' }

export const enteredBy: FilterSection = {
  key: 'create_source',
  title: '录入方式',
  choices: [
    { name: '全部', value: '' },
    { name: '手动录入', value: 1 },
    { name: '系统新增', value: 2 },
  ],
}

export const NO_MARK = -1

/**
 * What a list of records is narrowed to, for `<record-lists :filter="filter">`. Its lists ask with it:
 * `usePaging((at) => ownCustomers(filter.ask(at)), { size: 20, lazy: true })`.
 */
export function useRecordFilter(setup: FilterSetup) {
  const { isFollow } = setup
  const hasFollow = isFollow !== undefined
  const search = reactive<Record<string, SearchValue>>({
    ...Object.fromEntries(setup.more.sections.map(({ key }) => [key, ''])),
    ...(hasFollow && { isFollow }),
  })
  const opened = followChoices.findIndex(({ value }) => `${value}` === isFollow)
  const state = reactive({
    order: [] as string[],
    /** Which choice of each section is marked, by its place. A mark can go while its value stays. */
    marks: { isFollow: Math.max(0, opened) } as Record<string, number>,
    /** The first and last day of each span. */
    days: {} as Record<string, [string, string]>,
    /** What the rows in sight answer to. */
    asked: { search: {} as Record<string, SearchValue>, order: [] as string[] },
  })

  return {
    setup,
    search,
    state,
    hasFollow,
    ask(at: Asked) {
      // What was marked since and not confirmed counts once the list begins anew, never for its next page alone.
      if (at.page === 1) state.asked = { search: { ...search }, order: [...state.order] }
      return { ...at, keyword: '', ...state.asked }
    },
    choose(key: string, choices: FilterChoice[], place: number) {
      state.marks[key] = place
      const choice = choices[place]
      if (choice) search[key] = choice.value
    },
    /** The order of the rows stays. */
    reset() {
      for (const key of Object.keys(search)) search[key] = ''
      state.marks = {}
      state.days = {}
    },
  }
}

export type RecordFilter = ReturnType<typeof useRecordFilter>
