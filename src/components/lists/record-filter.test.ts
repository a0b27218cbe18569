import { expect, test } from 'vitest'
import { customerSortings, enteredBy, useRecordFilter } from './record-filter'

test('the next page goes on with the rows of the first, whatever was marked and not confirmed since', () => {
  const filter = useRecordFilter({ sort: customerSortings, more: { title: '筛选', sections: [enteredBy] } })
  const first = filter.ask({ page: 1, limit: 20 })
  filter.choose('create_source', enteredBy.choices ?? [], 1)
  expect(filter.ask({ page: 2, limit: 20 })).toEqual({ ...first, page: 2 })
  expect(filter.ask({ page: 1, limit: 20 }).search).toEqual({ create_source: 1 })
})
