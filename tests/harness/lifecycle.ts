/** Lifecycle events of all pages, such as "show 3". */
export const lifecycleEvents: string[] = []

const last = new Map<number, string>()
const follows: Record<string, (string | undefined)[]> = {
  load: [undefined],
  show: ['load', 'hide'],
  hide: ['show'],
  unload: ['load', 'show', 'hide'],
}

/** Records a lifecycle event of a page, and reports a wrong order. */
export function recordEvent(event: string, page: number) {
  const before = last.get(page)
  if (!follows[event]?.includes(before)) console.error(`${event} after ${before} on page ${page}`)
  last.set(page, event)
  lifecycleEvents.push(`${event} ${page}`)
}
