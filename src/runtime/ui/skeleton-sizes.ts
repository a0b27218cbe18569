import { storage } from '../device/storage'
import { onIdle } from '../idle'

/** Skeleton screens: stores the sizes of a page's content, so that its skeleton looks alike next time. */

/** In px: space above an element, space beside it, and its height. */
export type Box = readonly [above: number, beside: number, height: number]

const KEY = 'shapes'
const MAX_COUNT = 6

const isBox = (stored: unknown): stored is Box =>
  Array.isArray(stored) && stored.length === 3 && stored.every(Number.isFinite)

function all(): Record<string, unknown> {
  const stored = storage.get(KEY)
  return typeof stored === 'object' && stored !== null ? { ...stored } : {}
}

export function skeletonSizes(key: string): Box[] | undefined {
  const stored = all()[key]
  return Array.isArray(stored) ? stored.filter(isBox) : undefined
}

function measure(elements: HTMLElement[], top: number): Box[] {
  let end = top
  return elements.map(({ offsetTop, offsetLeft, offsetHeight }) => {
    const above = Math.max(0, offsetTop - end)
    end = Math.max(end, offsetTop + offsetHeight)
    return [above, offsetLeft, offsetHeight]
  })
}

/** Measures the current content as soon as the phone is idle. `top` is where the first element could begin. */
export function storeSkeletonSizes(key: string, find: () => { elements: HTMLElement[]; top: number }) {
  onIdle(() => {
    const { elements, top } = find()
    // The content is no longer visible.
    if (!elements.some(({ offsetParent }) => offsetParent)) return
    const now = measure(elements.filter(({ offsetHeight }) => offsetHeight > 0).slice(0, MAX_COUNT), top)
    if (JSON.stringify(now) !== JSON.stringify(skeletonSizes(key))) storage.set(KEY, { ...all(), [key]: now })
  })
}
