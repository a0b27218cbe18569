import { rights } from '../src/model/rights'

/** Position ids. `BOSS` owns the store. */
export const BOSS = 1
export const MANAGER = 2
export const SUPERVISOR = 3
export const OPERATOR = 4
/** Has no subordinates. */
export const SALESPERSON = 5

const { doBusiness, publishActivities, recommendModels, manageReports, orderFromHeadquarters } = rights
const allRights = [...new Set(Object.values(rights))]

const usual: Record<number, number[]> = {
  [BOSS]: Array.from({ length: 30 }, (_, i) => i + 1),
  [MANAGER]: allRights,
  [SUPERVISOR]: allRights.filter((right) => right !== orderFromHeadquarters),
  [OPERATOR]: [doBusiness, publishActivities, recommendModels, manageReports],
  [SALESPERSON]: [doBusiness, publishActivities],
}

/** Default rights of a position, which a store can change. */
export const usualRights = (position_id: number): number[] => [...(usual[position_id] ?? [])]
