/** Something that is known, as lists and cards show it. What needs all of a line is wide. */
export type Fact = readonly [name: string, text?: string | number | null, look?: 'wide' | 'main' | 'strong']

/** What doesn't apply may stand there as `false`: `[['昵称', name], isOld && ['旧车型', car]]`. */
export type Facts = readonly (Fact | false)[]
