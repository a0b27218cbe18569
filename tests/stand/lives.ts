/** Everything that pages lived through, as "show 3". */
export const lives: string[] = []

const last = new Map<number, string>()
const follows: Record<string, (string | undefined)[]> = {
  load: [undefined],
  show: ['load', 'hide'],
  hide: ['show'],
  unload: ['load', 'show', 'hide'],
}

/** Notes what a page lives through, and complains when the order is wrong. */
export function live(event: string, page: number) {
  const before = last.get(page)
  if (!follows[event]?.includes(before)) console.error(`${event} after ${before} on page ${page}`)
  last.set(page, event)
  lives.push(`${event} ${page}`)
}
