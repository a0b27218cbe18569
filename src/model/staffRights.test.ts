import { expect, test } from 'vitest'
import { givenRights, rightsTree, tickedRights, type RightLists } from './staffRights'

const lists: RightLists = {
  rights: [
    { id: 2, name: '员工管理' },
    { id: 4, name: '业务管理' },
    { id: 24, name: '数据报表' },
  ],
  business: [
    { id: 5, name: '门店活动' },
    { id: 6, name: '车型推荐' },
  ],
  departments: [
    { id: 1, name: '销售一部' },
    { id: 5, name: '市场部' },
  ],
}

test.each([
  ['departments without business types', lists, [2, 24], [5], { authIDs: [2, 24], departmentIDs: [5] }],
  ['business types before their group', lists, [6, 4], [], { authIDs: [6, 4], departmentIDs: [] }],
  ['no staff management without departments', lists, [2, 4, 5], [], { authIDs: [5, 4], departmentIDs: [] }],
  ['a store without departments', { ...lists, departments: [] }, [2], [1], { authIDs: [], departmentIDs: [] }],
  ['a position', { ...lists, departments: undefined }, [2, 5], [], { authIDs: [5, 2, 4], departmentIDs: [] }],
])('saves %s', (_case, given, auth_ids, department_ids, saved) => {
  expect(tickedRights(rightsTree(given, { auth_ids, department_ids }))).toEqual(saved)
})

test('shows granted permissions below their group', () => {
  const shown = givenRights(lists, { auth_ids: [24, 2, 5], department_ids: [5] })
  expect(shown.map(({ name, parts }) => [name, parts?.map((part) => part.name)])).toEqual([
    ['员工管理', ['市场部']],
    ['数据报表', undefined],
  ])
})
