/** An open page. The same route can be open several times with different parameters. */
export interface Entry {
  readonly id: number
  readonly route: string
  readonly query: string
}

export interface Stack {
  /** Pages that the back key goes through, the visible page last. */
  readonly pages: readonly Entry[]
  /** Tab pages kept in the background. */
  readonly kept: readonly Entry[]
}

export type LifeEvent = { readonly type: 'hide' | 'unload' | 'load' | 'show'; readonly id: number }

export const emptyStack: Stack = { pages: [], kept: [] }

export const topOf = (stack: Stack) => stack.pages.at(-1)

export const push = (stack: Stack, entry: Entry): Stack => ({ ...stack, pages: [...stack.pages, entry] })

export const replace = (stack: Stack, entry: Entry): Stack => ({
  ...stack,
  pages: [...stack.pages.slice(0, -1), entry],
})

export const relaunch = (_stack: Stack, entry: Entry): Stack => ({ pages: [entry], kept: [] })

/** Closes all pages except tabs. A tab that was open before is shown as the user left it. */
export function switchTab(stack: Stack, entry: Entry, isTab: (route: string) => boolean): Stack {
  const tabs = [...stack.kept, ...stack.pages.filter((page) => isTab(page.route))]
  const chosen = tabs.find((tab) => tab.route === entry.route) ?? entry
  return { pages: [chosen], kept: tabs.filter((tab) => tab !== chosen) }
}

export const back = (stack: Stack, count: number): Stack => ({
  ...stack,
  pages: stack.pages.slice(0, Math.max(1, stack.pages.length - Math.max(1, count))),
})

const alive = (stack: Stack) => [...stack.kept, ...stack.pages]

/**
 * Returns the events of all pages when the stack changes, always in this order: hide, unload (top first), load, show.
 */
export function lifeEvents(before: Stack, after: Stack): LifeEvent[] {
  const idsBefore = new Set(alive(before).map((entry) => entry.id))
  const idsAfter = new Set(alive(after).map((entry) => entry.id))
  const topBefore = topOf(before)
  const topAfter = topOf(after)
  const events: LifeEvent[] = []
  if (topBefore && topBefore.id !== topAfter?.id && idsAfter.has(topBefore.id))
    events.push({ type: 'hide', id: topBefore.id })
  for (const entry of alive(before).reverse())
    if (!idsAfter.has(entry.id)) events.push({ type: 'unload', id: entry.id })
  for (const entry of alive(after)) if (!idsBefore.has(entry.id)) events.push({ type: 'load', id: entry.id })
  if (topAfter && topAfter.id !== topBefore?.id) events.push({ type: 'show', id: topAfter.id })
  return events
}
