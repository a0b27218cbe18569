import { storage } from '../device/storage'
import { onIdle } from '../idle'

/** In px: the room above a thing, the room beside it, and how high it stands. */
export type Box = readonly [above: number, beside: number, height: number]

/** Skeleton screens: the shapes on a page are as high as what stood there last time. */
const KEY = 'shapes'
const MOST = 6

const isBox = (kept: unknown): kept is Box => Array.isArray(kept) && kept.length === 3 && kept.every(Number.isFinite)

function all(): Record<string, unknown> {
  const kept = storage.get(KEY)
  return typeof kept === 'object' && kept !== null ? { ...kept } : {}
}

/** Nothing for a place that nobody has seen yet. */
export function measuresOf(place: string): Box[] | undefined {
  const kept = all()[place]
  return Array.isArray(kept) ? kept.filter(isBox) : undefined
}

function measure(things: HTMLElement[], top: number): Box[] {
  let end = top
  return things.map(({ offsetTop, offsetLeft, offsetHeight }) => {
    const above = Math.max(0, offsetTop - end)
    end = Math.max(end, offsetTop + offsetHeight)
    return [above, offsetLeft, offsetHeight]
  })
}

/** Looks at what stands there now as soon as the phone has time. `top` is where the first one could begin. */
export function keepMeasures(place: string, look: () => { things: HTMLElement[]; top: number }) {
  onIdle(() => {
    const { things, top } = look()
    // Nobody sees them any more.
    if (!things.some(({ offsetParent }) => offsetParent)) return
    const now = measure(things.filter(({ offsetHeight }) => offsetHeight > 0).slice(0, MOST), top)
    if (JSON.stringify(now) !== JSON.stringify(measuresOf(place))) storage.set(KEY, { ...all(), [place]: now })
  })
}
