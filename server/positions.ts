import { rights } from '../src/model/rights'

/** Positions that the rules of the back end know; the first of a store owns it. */
export const BOSS = 1
export const MANAGER = 2
export const SUPERVISOR = 3
export const OPERATOR = 4
/** Has nobody below him. */
export const SALESPERSON = 5

const { doBusiness, publishActivities, recommendModels, manageReports, orderFromHeadquarters } = rights
const every = [...new Set(Object.values(rights))]

const usual: Record<number, number[]> = {
  [BOSS]: Array.from({ length: 30 }, (_, i) => i + 1),
  [MANAGER]: every,
  [SUPERVISOR]: every.filter((right) => right !== orderFromHeadquarters),
  [OPERATOR]: [doBusiness, publishActivities, recommendModels, manageReports],
  [SALESPERSON]: [doBusiness, publishActivities],
}

/** What a position may do until its store changes that. */
export const usualRights = (position_id: number): number[] => [...(usual[position_id] ?? [])]
