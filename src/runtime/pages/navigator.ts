import { shallowRef } from 'vue'
import { splitAddress } from './address'
import { addressedPage, followHistory, mirror, type Mirrored } from './history'
import { DOUBLE_TAP } from './last-tap'
import { closeTopLayer } from './layers'
import { Page, type Move } from './page'
import { clearForms, storeStack, storedStack } from './persistence'
import { entryRoute, isTab, routeOf } from './routes'
import * as stacks from './stack'

export interface MotionOptions {
  animationType?: string
  animationDuration?: number
}

interface PushOptions extends MotionOptions {
  /** The record of the tapped row, which the page shows until it has loaded its own; see `useRecord`. */
  preview?: unknown
}

const stack = shallowRef<stacks.Stack>(stacks.emptyStack)
const pages = new Map<number, Page>()
const openings = new Map<number, PushOptions>()
let lastId = 0
let lastPush = { url: '', id: 0, at: 0 }

const SLIDE_DURATION = 250

/** All live pages in the order they were opened, so that their elements never move in the document. */
export const livePages = shallowRef<Page[]>([])

export const topPage = () => pages.get(stacks.topOf(stack.value)?.id ?? 0)
export const pageStack = () => stack.value.pages.flatMap((entry) => pages.get(entry.id) ?? [])

function entryFor(url: string): stacks.Entry {
  const { route, query } = splitAddress(url)
  if (!routeOf(route)) throw new Error(`No such page: ${route}`)
  return { id: ++lastId, route, query }
}

/** Animates the change between two pages. Without a `direction`, as for tabs, there is no animation. */
function slide(from: Page | undefined, to: Page | undefined, direction?: 'open' | 'back') {
  if (from === to) return
  const upper = direction === 'back' ? from : to
  const usual = upper?.window.isSheet ? 'sheet-in' : 'slide-in-right'
  const { animationType = usual, animationDuration = SLIDE_DURATION } = openings.get(upper?.id ?? 0) ?? {}
  const move = (part: Move['part']) =>
    direction && animationType !== 'none' ? { part, animationType, animationDuration } : undefined
  if (from) from.move.value = move(direction === 'back' ? 'goes' : 'sinks')
  if (to) to.move.value = move(direction === 'back' ? 'rises' : 'comes')
}

/** Sets the new stack before any page is notified, as listeners may change the stack again. */
function commit(next: stacks.Stack, direction?: 'open' | 'back') {
  const events = stacks.lifeEvents(stack.value, next)
  const before = topPage()
  for (const page of pages.values()) page.move.value = undefined
  const affected = events.flatMap(({ id }) => pages.get(id) ?? [])
  stack.value = next
  for (const { type, id } of events) {
    // After a reload, the pages below the top one are created when they are shown.
    const isNew = (type === 'load' || type === 'show') && !pages.has(id)
    const entry = isNew && [...next.kept, ...next.pages].find((page) => page.id === id)
    const settings = entry && routeOf(entry.route)?.window
    if (settings) pages.set(id, new Page(entry, settings, openings.get(id)?.preview))
    const page = pages.get(id)
    if (page) page.visible.value = type === 'show'
    if (type === 'unload') {
      clearForms(id)
      pages.delete(id)
    }
  }
  slide(before, topPage(), direction)
  for (const id of openings.keys()) if (!pages.has(id)) openings.delete(id)
  livePages.value = [...pages.values()].sort((a, b) => a.id - b.id)
  storeStack(next.pages)
  mirror(mirrored())
  for (const page of affected) {
    if (!pages.has(page.id)) page.end()
    else if (!page.visible.value) page.notifyVisible(false)
  }
}

const urlOf = ({ route, query }: stacks.Entry) => [route, query].filter(Boolean).join('?')

function mirrored(): Mirrored {
  const top = stacks.topOf(stack.value)
  return { depth: stack.value.pages.length, url: top ? urlOf(top) : '' }
}

/** Called before the first page opens. Restores the stack from before a reload. */
export function startHistory() {
  const restored = storedStack((route) => routeOf(route) !== undefined)
  // On a slow network, the user may have gone back before the app had loaded.
  const top = restored.findLastIndex((entry) => urlOf(entry) === addressedPage())
  if (top >= 0) for (const { id } of restored.splice(top + 1)) clearForms(id)
  stack.value = { pages: restored, kept: [] }
  lastId = Math.max(0, ...restored.map(({ id }) => id))
  followHistory({
    stack: mirrored,
    pressBack: (hasGone) => leaveTop(hasGone ? undefined : 'back'),
    open: (url) => void openPage(url).catch(() => mirror(mirrored())),
  })
  // Escape closes popups, but never the page.
  window.addEventListener(
    'keydown',
    (event) => {
      if (event.key !== 'Escape' || event.isComposing || !closeTopLayer(topPage()?.id)) return
      event.preventDefault()
      event.stopPropagation()
    },
    { capture: true },
  )
}

/** Whether the stack has pages from before a reload that haven't been created again. */
export const hasUnbuiltPages = () => stack.value.pages.some(({ id }) => !pages.has(id))

const refuseTab = (route: string) => {
  if (isTab(route)) throw new Error(`${route} is a tab page: it is reached by switching tabs`)
}

/** Opens a page on top. Rejects for an unknown route and for tab pages, and the current page stays. */
export async function pushPage(url: string, opening: PushOptions = {}): Promise<Page> {
  const top = stacks.topOf(stack.value)
  const now = performance.now()
  if (top && url === lastPush.url && top.id === lastPush.id && now - lastPush.at < DOUBLE_TAP) return opened(top.id)
  const entry = entryFor(url)
  refuseTab(entry.route)
  lastPush = { url, id: entry.id, at: now }
  openings.set(entry.id, opening)
  commit(stacks.push(stack.value, entry), 'open')
  return opened(entry.id)
}

/** For addresses from outside, which can also be tab pages. */
export const openPage = (url: string) => (isTab(splitAddress(url).route) ? switchTab(url) : pushPage(url))

export async function replacePage(url: string): Promise<Page> {
  const entry = entryFor(url)
  refuseTab(entry.route)
  commit(stacks.replace(stack.value, entry), 'open')
  return opened(entry.id)
}

/** Closes every page, tabs included, and opens this one. */
export async function relaunch(url: string): Promise<Page> {
  const entry = entryFor(url)
  commit(stacks.relaunch(stack.value, entry))
  return opened(entry.id)
}

/** Opens the first page after a start. After a reload, this is the top page from before, with the others below it. */
export async function reopen(url: string): Promise<Page> {
  const top = stacks.topOf(stack.value)
  if (!top || mirrored().url !== url) return relaunch(url)
  stack.value = { pages: stack.value.pages.slice(0, -1), kept: [] }
  commit(stacks.push(stack.value, top))
  return opened(top.id)
}

export async function switchTab(url: string): Promise<Page> {
  const entry = entryFor(splitAddress(url).route)
  if (!isTab(entry.route)) throw new Error(`${entry.route} is no tab page`)
  commit(stacks.switchTab(stack.value, entry, isTab))
  return opened(stacks.topOf(stack.value)?.id ?? 0)
}

function opened(id: number): Page {
  const page = pages.get(id)
  if (!page) throw new Error('The page closed while it opened')
  return page
}

/** Goes back without asking the page, for pages that have finished. */
export function goBack(count = 1) {
  if (stack.value.pages.length <= 1) return void leaveLastPage()
  commit(stacks.back(stack.value, count), 'back')
  const move = topPage()?.move
  if (move?.value) move.value = { ...move.value, ignoresTaps: true }
}

/** Replaces the last page with its home page. Returns false if it has none. */
function leaveLastPage(): boolean {
  const top = topPage()
  if (!top || routeOf(top.route)?.meta.isQuit) return false
  const home = homeOf(top.route)
  if (home) void relaunch(home)
  return home !== undefined
}

let homeOf: (route: string) => string | undefined = () => entryRoute()

/** Sets the page that back opens from the last one; undefined for pages without one, such as sign-in. */
export function setHome(choose: typeof homeOf) {
  homeOf = choose
}

/**
 * Handles every kind of back: the arrow in the title bar, the phone's key, the browser's back button and the edge
 * swipe. Closes the topmost popup, else asks the page, else goes back. Returns false if there is nothing to go back
 * from.
 */
export const pressBack = () => leaveTop('back')

function leaveTop(direction?: 'back'): boolean {
  const top = topPage()
  if (closeTopLayer(top?.id)) return true
  if (top?.emit('back').some(Boolean)) return true
  if (stack.value.pages.length <= 1) return leaveLastPage()
  commit(stacks.back(stack.value, 1), direction)
  return true
}

/** Called when the app goes to the background or comes back. Its top page gets a hide or show event. */
export function setAppVisible(shown: boolean) {
  topPage()?.notifyVisible(shown)
}

export const currentRoute = () => topPage()?.route ?? ''
