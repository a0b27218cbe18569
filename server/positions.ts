/** Positions that the rules of the back end know; the first of a store owns it. */
export const BOSS = 1
export const MANAGER = 2
export const SUPERVISOR = 3
/** Has nobody below him. */
export const SALESPERSON = 5
