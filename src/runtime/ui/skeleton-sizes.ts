import { storage } from '../device/storage'
import { onIdle } from '../idle'

/** In px: space above an element, space beside it, and its height. */
export type Box = readonly [above: number, beside: number, height: number]

/** Skeleton screens: stores the sizes of a page's content, so that its skeleton looks alike next time. */
const KEY = 'shapes'
const MOST = 6

const isBox = (kept: unknown): kept is Box => Array.isArray(kept) && kept.length === 3 && kept.every(Number.isFinite)

function all(): Record<string, unknown> {
  const kept = storage.get(KEY)
  return typeof kept === 'object' && kept !== null ? { ...kept } : {}
}

export function skeletonSizes(place: string): Box[] | undefined {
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

/** Measures the current content as soon as the phone is idle. `top` is where the first element could begin. */
export function storeSkeletonSizes(place: string, look: () => { things: HTMLElement[]; top: number }) {
  onIdle(() => {
    const { things, top } = look()
    // The content is no longer visible.
    if (!things.some(({ offsetParent }) => offsetParent)) return
    const now = measure(things.filter(({ offsetHeight }) => offsetHeight > 0).slice(0, MOST), top)
    if (JSON.stringify(now) !== JSON.stringify(skeletonSizes(place))) storage.set(KEY, { ...all(), [place]: now })
  })
}
