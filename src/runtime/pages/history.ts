/**
 * The browser's history only mirrors the page stack: as many entries as there are open pages, the last one with
 * the address of the top page. `history.go` answers late, so every change waits for the one before it.
 */
export interface Mirrored {
  depth: number
  url: string
}

/** Where the browser stands, counted from the first entry of this run. */
let depth = 0
/** Entries left over from before a reload. */
let base = 0
let wanted: Mirrored | undefined
let working = false
let arrived: (() => void) | undefined

export const addressedPage = () => (location.hash.startsWith('#/pages/') ? location.hash.slice(1) : '')

export function mirror(next: Mirrored) {
  wanted = next
  if (!working) void work()
}

async function work() {
  working = true
  while (wanted) {
    const { depth: target, url } = wanted
    wanted = undefined
    if (depth > target) await stepTo(target)
    while (depth < target) history.pushState({ depth: base + ++depth }, '', `#${url}`)
    history.replaceState({ depth: base + depth }, '', `#${url}`)
  }
  working = false
}

/** A browser that refuses to move must not block the queue for good. */
async function stepTo(target: number) {
  const moved = new Promise<void>((resolve) => {
    arrived = resolve
    setTimeout(resolve, 1000)
  })
  history.go(target - depth)
  await moved
  arrived = undefined
  depth = target
}

/** Hears the steps that the user takes in the browser and brings its history back in line with the stack. */
export function followHistory(stack: () => Mirrored, pressBack: () => boolean) {
  base = Math.max(0, (placeOf(history.state) ?? 1) - 1)
  depth = Math.max(depth, 1)
  window.addEventListener('popstate', ({ state }) => {
    const place = placeOf(state)
    if (place === undefined) return location.reload()
    if (arrived) return arrived()
    const steps = depth - (place - base)
    depth = place - base
    if (depth < 1) {
      base += depth - 1
      depth = 1
    }
    for (let step = 0; step < steps; step++) if (!pressBack()) break
    mirror(stack())
  })
}

const placeOf = (state: unknown): number | undefined =>
  typeof state === 'object' && state !== null && 'depth' in state && typeof state.depth === 'number'
    ? state.depth
    : undefined
