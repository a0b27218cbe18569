/**
 * The browser's history only mirrors the page stack: one entry a page, the last one with the address of the top page.
 * Under them lies one entry more, so that back on the last page reaches the app before it leaves it.
 * `history.go` answers late, so every change waits for the one before it.
 */
export interface Mirrored {
  depth: number
  url: string
}

/** How many entries lie under this run of the app: a reload leaves those of the run before. */
let base = 0
/** Where the browser stands, counted from there. */
let depth = 0
let wanted: Mirrored | undefined
/** Until the browser's history is followed, it is left alone. */
let working = true
let arrived: (() => void) | undefined
/**
 * Browsers skip entries that a page has added without a touch of the user, and their back would leave the app too early.
 * Such an entry is added again at the next touch.
 */
let isUntouched = false
/** Safari keeps the entries of a site that stood inside a page, also once that has closed. */
let hadSite = false

export const addressedPage = () => (location.hash.startsWith('#/pages/') ? location.hash.slice(1) : '')

export function mirror(next: Mirrored) {
  wanted = next
  if (!working) void work()
}

async function work() {
  working = true
  try {
    while (wanted) {
      const { depth: target, url } = wanted
      wanted = undefined
      if (depth > target) await stepTo(target)
      if (depth === target) stamp(url)
      if (depth < target) isUntouched = navigator.userActivation?.isActive === false
      while (depth < target) push(url)
    }
  } finally {
    // Some browsers refuse after too many changes in a short time.
    working = false
  }
}

const push = (url: string) => history.pushState({ place: base + ++depth }, '', `#${url}`)

const stamp = (url: string) => history.replaceState({ place: base + depth }, '', `#${url}`)

async function makeAnew(stack: () => Mirrored) {
  if (!isUntouched || working || depth === 0) return
  isUntouched = false
  working = true
  const { url } = stack()
  await stepTo(depth - 1)
  // The touch may have opened the next page meanwhile: each entry keeps the address of its own.
  push(url)
  wanted ??= stack()
  await work()
}

/** A browser that refuses to move must not block the queue for good. */
async function stepTo(target: number) {
  hadSite ||= frames.length > 0
  const moved = new Promise<void>((resolve) => {
    arrived = resolve
    setTimeout(resolve, 1000)
  })
  history.go(target - depth)
  await moved
  arrived = undefined
  depth = target
}

interface Followed {
  stack: () => Mirrored
  /** False: there is nothing to go back from. After a swipe on an iPhone, the page has moved away already. */
  pressBack: (hasGone: boolean) => boolean
  /** Opens the page of an address that was typed or linked to. */
  open: (url: string) => void
}

/** Hears the steps that the user takes in the browser and brings its history back in line with the stack. */
export function followHistory({ stack, pressBack, open }: Followed) {
  const place = placeOf(history.state) ?? 0
  base = Math.max(0, place - Math.max(1, stack().depth))
  depth = place - base
  if (place === 0) history.replaceState({ place }, '')
  working = false
  window.addEventListener('pointerup', () => void makeAnew(stack))
  window.addEventListener('popstate', ({ state, hasUAVisualTransition }) => {
    if (arrived) return arrived()
    const place = placeOf(state)
    const before = depth
    depth = place === undefined ? depth + 1 : place - base
    if (place === undefined && addressedPage()) return open(addressedPage())
    // It led to an entry of such a site. Otherwise a step of the app's own has come too late, and is done with.
    if (depth === before && hadSite) return history.back()
    if (goBack(before - depth, stack, () => pressBack(hasUAVisualTransition))) return mirror(stack())
    // Leaves the app, unless it was the first thing in this tab.
    stamp(stack().url)
    history.go(-base - depth - 1)
  })
}

/** One press for each step, as long as each closes a page: a page that asks before it closes is asked once. */
function goBack(steps: number, stack: Followed['stack'], pressBack: () => boolean): boolean {
  for (let step = 0; step < steps; step++) {
    const open = stack().depth
    if (!pressBack()) return false
    if (stack().depth === open) break
  }
  return true
}

const placeOf = (state: unknown): number | undefined =>
  typeof state === 'object' && state !== null && 'place' in state && typeof state.place === 'number'
    ? state.place
    : undefined
