/**
 * Mirrors the page stack in the browser's history: one entry a page, the last one with the URL of the top page. One
 * more entry lies below them, so that the back button on the last page reaches the app before it leaves it.
 * `history.go` is asynchronous, so every change waits for the one before.
 */
export interface Mirrored {
  depth: number
  url: string
}

/** Number of entries below those of this run. A reload leaves the entries from before. */
let base = 0
/** Current position of the browser, counted from `base`. */
let depth = 0
let wanted: Mirrored | undefined
/** A change is in progress. Initially true: nothing is changed before `followHistory`. */
let working = true
let arrived: (() => void) | undefined
/**
 * Browsers skip entries that were added without a user gesture, so that back would leave the app too early. Such an
 * entry is added again at the next touch.
 */
let isWithoutGesture = false
/** Whether an iframe was open. Safari keeps its entries even after it is closed. */
let hadIframe = false
/** Entries that an iframe has added above its page's entry. The step back from the page skips them, too. */
let skipped = 0

export const addressedPage = () => (location.hash.startsWith('#/pages/') ? location.hash.slice(1) : '')

export function mirror(next: Mirrored) {
  wanted = next
  if (!working) void work()
}

/** Called before a page with an iframe closes. */
export function skipEntries(count: number) {
  skipped = count
  // The last page is replaced without a step.
  queueMicrotask(() => skipped > 0 && step(0))
}

/** Safari drops a step if another one follows at once, so there is only one. */
function step(steps: number) {
  history.go(steps - skipped)
  skipped = 0
}

async function work() {
  working = true
  try {
    while (wanted) {
      const { depth: target, url } = wanted
      wanted = undefined
      if (depth > target) await stepTo(target)
      if (depth === target) updateEntry(url)
      if (depth < target) isWithoutGesture = navigator.userActivation?.isActive === false
      while (depth < target) addEntry(url)
    }
  } finally {
    // Some browsers throw after too many changes in a short time.
    working = false
  }
}

const addEntry = (url: string) => history.pushState({ place: base + ++depth }, '', `#${url}`)

const updateEntry = (url: string) => history.replaceState({ place: base + depth }, '', `#${url}`)

async function addAgain(stack: () => Mirrored) {
  if (!isWithoutGesture || working || depth === 0) return
  isWithoutGesture = false
  working = true
  const { url } = stack()
  await stepTo(depth - 1)
  // The touch may have opened another page in the meantime: this entry keeps the URL of its own.
  addEntry(url)
  wanted ??= stack()
  await work()
}

/**
 * Moves to an entry and waits for it, but not longer than a second: a browser that refuses must not block the queue.
 */
async function stepTo(target: number) {
  hadIframe ||= frames.length > 0
  const moved = new Promise<void>((resolve) => {
    arrived = resolve
    setTimeout(resolve, 1000)
  })
  step(target - depth)
  await moved
  arrived = undefined
  depth = target
}

interface HistoryHandlers {
  stack: () => Mirrored
  /**
   * Returns false if there is nothing to go back from. `hasGone`: after a swipe on an iPhone, the page has already
   * moved away.
   */
  pressBack: (hasGone: boolean) => boolean
  /** Opens the page of an address that was typed or linked to. */
  open: (url: string) => void
}

/** Passes the user's steps in the browser to the page stack, then syncs the history with it. */
export function followHistory({ stack, pressBack, open }: HistoryHandlers) {
  const place = placeOf(history.state) ?? 0
  base = Math.max(0, place - Math.max(1, stack().depth))
  depth = place - base
  if (place === 0) history.replaceState({ place }, '')
  working = false
  window.addEventListener('pointerup', () => void addAgain(stack))
  window.addEventListener('popstate', ({ state, hasUAVisualTransition }) => {
    if (arrived) return arrived()
    const place = placeOf(state)
    const before = depth
    depth = place === undefined ? depth + 1 : place - base
    if (place === undefined && addressedPage()) return open(addressedPage())
    // The step has led to an entry of an iframe: skip it. Without one, it is a late step of the app's own, which
    // needs no action.
    if (depth === before && hadIframe) return history.back()
    const isOpen = goBack(before - depth, stack, () => pressBack(hasUAVisualTransition))
    // The user's step has already passed the entries of an iframe.
    skipped = 0
    if (isOpen) return mirror(stack())
    // Leaves the app, unless the tab was opened with it.
    updateEntry(stack().url)
    history.go(-base - depth - 1)
  })
}

/** Presses back once for each step, as long as a page closes: a page that asks for confirmation asks only once. */
function goBack(steps: number, stack: HistoryHandlers['stack'], pressBack: () => boolean): boolean {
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
