/** For sample data that is made by rule. */
export const MINUTE = 60
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR

/** An entry of a list that has no end: after the last one comes the first again. */
export function nth<Of>(list: readonly Of[], index: number): Of {
  const found = list[index % list.length]
  if (found === undefined) throw new Error('Nothing to choose from')
  return found
}
