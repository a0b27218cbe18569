import { HOUR } from './sample'

/** Time zone of the stores (UTC+8), wherever the back end runs. */
export const EAST = 8 * HOUR

/** The stores' local time, in the UTC fields of a `Date`. */
export const dayAt = (time: number) => new Date((time + EAST) * 1000)

/** The stores' local time, such as 2027-01-20 14:30. */
export const clockAt = (time: number) => dayAt(time).toISOString().slice(0, 16).replace('T', ' ')

export const dayOf = (time: number) => clockAt(time).slice(0, 10)
