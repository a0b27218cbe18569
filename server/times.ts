import { HOUR } from './sample'

/** Days begin where the stores are, wherever the back end runs. */
export const EAST = 8 * HOUR

/** To be read by what a `Date` says in UTC. */
export const dayAt = (time: number) => new Date((time + EAST) * 1000)

/** As the clocks of the stores show it: 2027-01-20 14:30. */
export const clockAt = (time: number) => dayAt(time).toISOString().slice(0, 16).replace('T', ' ')

export const dayOf = (time: number) => clockAt(time).slice(0, 10)
