/** A label and value in lists and cards. `wide` takes up the whole line. */
export type Fact = readonly [name: string, text?: string | number | null, look?: 'wide' | 'main' | 'strong']

/** Entries that don't apply may be `false`: `[['昵称', name], isOld && ['旧车型', car]]`. */
export type Facts = readonly (Fact | false)[]
