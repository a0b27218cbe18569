import type { Named } from './staff'

/** Available permissions. Two of them are groups, of departments and of business types. */
export interface RightLists {
  rights: Named[]
  business: Named[]
  /** Omitted for positions: managed departments are set for each person. */
  departments?: Named[]
}

interface GivenRights {
  auth_ids: number[]
  department_ids: number[]
}

export interface Right extends Named {
  isTicked: boolean
  /** Items of a group. Permissions without items are ticked themselves. */
  parts?: (Named & { isTicked: boolean })[]
}

const partsOf = ({ name }: Named, { business, departments }: RightLists) =>
  name === '员工管理' ? departments : name === '业务管理' ? business : undefined

const isStaff = ({ name }: Named) => name === '员工管理'

export function rightsTree(lists: RightLists, { auth_ids, department_ids }: GivenRights): Right[] {
  return lists.rights.map((right) => {
    const given = isStaff(right) ? department_ids : auth_ids
    const parts = partsOf(right, lists)?.map((part) => ({ ...part, isTicked: given.includes(part.id) }))
    return { ...right, isTicked: auth_ids.includes(right.id), ...(parts && { parts }) }
  })
}

/** Ids to save. A group is granted if any of its items is, and follows them. */
export function tickedRights(tree: Right[]): { authIDs: number[]; departmentIDs: number[] } {
  const ticked = (right: Right) => (right.parts ?? []).filter(({ isTicked }) => isTicked).map(({ id }) => id)
  const isGiven = (right: Right) => (right.parts ? ticked(right).length > 0 : right.isTicked)
  return {
    authIDs: [...tree.filter((right) => !isStaff(right)).flatMap(ticked), ...tree.filter(isGiven).map(({ id }) => id)],
    departmentIDs: tree.filter(isStaff).flatMap(ticked),
  }
}

/** Only the granted permissions. */
export const givenRights = (lists: RightLists, given: GivenRights): Right[] =>
  rightsTree(lists, given)
    .filter(({ isTicked }) => isTicked)
    .map((right) => (right.parts ? { ...right, parts: right.parts.filter(({ isTicked }) => isTicked) } : right))
