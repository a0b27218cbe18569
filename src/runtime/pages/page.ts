import { getCurrentScope, inject, onScopeDispose, reactive, shallowRef, type InjectionKey, type ShallowRef } from 'vue'
import { readQuery } from './address'
import { openLayer } from './layers'
import type { TitleButton, WindowSettings } from './routes'
import type { Entry } from './stack'

interface Hooks {
  /** The page is on top: opened, uncovered, or the app came back to the foreground. */
  show: () => void
  hide: () => void
  /** The view is mounted for the first time. */
  ready: () => void
  unload: () => void
  scroll: (top: number) => void
  /** The refresh indicator turns until the promise settles. */
  pullDown: () => void | Promise<unknown>
  /** The user wants to leave; true keeps the page open. */
  back: () => boolean | void
  titleButton: (index: number) => void
  searchInput: (text: string) => void
  searchConfirm: (text: string) => void
}

/**
 * Animation of a page when the stack changes. A new page `comes` over another one, which `sinks`. A closed page
 * `goes`, and the one below `rises`.
 */
export interface Move {
  part: 'comes' | 'goes' | 'sinks' | 'rises'
  /** That of the upper page. The one below matches it. */
  animationType: string
  animationDuration: number
  /** The app went back, not the user: early taps were meant for the page above. */
  ignoresTaps?: boolean
}

type Listener = (payload: never) => void

/** Events between a page and the one that opened it. Events without a listener are kept for the first one. */
export class Channel {
  private readonly listeners = new Map<string, Listener[]>()
  private readonly waiting = new Map<string, unknown[]>()

  on<T>(event: string, listener: (payload: T) => void) {
    this.listeners.set(event, [...(this.listeners.get(event) ?? []), listener as Listener])
    for (const payload of this.waiting.get(event) ?? []) listener(payload as T)
    this.waiting.delete(event)
  }

  emit(event: string, payload?: unknown) {
    const heard = this.listeners.get(event)
    if (heard) for (const listener of heard) listener(payload as never)
    else this.waiting.set(event, [...(this.waiting.get(event) ?? []), payload])
  }
}

export class Page<Query extends Record<string, string> = Record<string, string>> {
  readonly id: number
  readonly route: string
  /** Route and parameters, as passed to `pushPage`. Drafts are stored under it. */
  readonly address: string
  /** The parameters of the address, each decoded once; any of them can be missing. */
  readonly query: Readonly<Partial<Query>>
  /** The page's own copy of its window settings: title and buttons may change while it is open. */
  readonly window: WindowSettings
  readonly visible = shallowRef(false)
  readonly move: ShallowRef<Move | undefined> = shallowRef()
  readonly scroller: ShallowRef<HTMLElement | undefined> = shallowRef()
  readonly refreshing = shallowRef(false)
  /** An action of this page is in progress, or its result isn't visible yet. */
  isActing = false
  /** The page contains input that must not be lost; see `useRestoredForm`. */
  hasForm = false
  /** Deletes the draft of a sent form; see `useDraft`. */
  formSent = () => {}
  /** The element tapped last on the page itself, not in a popup. */
  tapped: HTMLElement | undefined
  /** Container for the page's popups, above its bars. */
  readonly popups: ShallowRef<HTMLElement | undefined> = shallowRef()
  readonly channel = new Channel()
  private readonly hooks = new Map<keyof Hooks, Set<Hooks[keyof Hooks]>>()
  private readonly timers = new Set<ReturnType<typeof setTimeout>>()
  private open = true
  private seen = false

  constructor(
    entry: Entry,
    settings: WindowSettings,
    /** Data of the row that was tapped to open the page; undefined after a reload. */
    readonly preview?: unknown,
  ) {
    this.id = entry.id
    this.route = entry.route
    this.address = [entry.route, entry.query].filter(Boolean).join('?')
    this.query = readQuery(entry.query) as Partial<Query>
    this.window = reactive(structuredClone(settings))
  }

  onShow = (run: Hooks['show']) => this.hook('show', run)
  onHide = (run: Hooks['hide']) => this.hook('hide', run)
  onReady = (run: Hooks['ready']) => this.hook('ready', run)
  onUnload = (run: Hooks['unload']) => this.hook('unload', run)
  onScroll = (run: Hooks['scroll']) => this.hook('scroll', run)
  onPullDown = (run: Hooks['pullDown']) => this.hook('pullDown', run)
  onBack = (run: Hooks['back']) => this.hook('back', run)
  onTitleButton = (run: Hooks['titleButton']) => this.hook('titleButton', run)
  onSearchInput = (run: Hooks['searchInput']) => this.hook('searchInput', run)
  onSearchConfirm = (run: Hooks['searchConfirm']) => this.hook('searchConfirm', run)

  /**
   * Waits for a call and until the page is visible. If the page closes, the promise never resolves: late responses
   * have no effect. Without a call, it only waits for the page.
   *
   * @example
   * const answer = await page.whenVisible(call())
   */
  whenVisible(): Promise<void>
  whenVisible<Of>(response: Promise<Of>): Promise<Of>
  async whenVisible(response?: Promise<unknown>) {
    const given = await response
    if (!this.open || !this.visible.value)
      await new Promise<void>((seen) => {
        const stop = this.hook('show', () => {
          stop()
          seen()
        })
      })
    return given
  }

  /** Like setTimeout, but cancelled when the page closes. Returns a function that cancels it. */
  after(ms: number, run: () => void): () => void {
    if (!this.open) return () => {}
    const timer = setTimeout(() => {
      this.timers.delete(timer)
      run()
    }, ms)
    this.timers.add(timer)
    return () => {
      clearTimeout(timer)
      this.timers.delete(timer)
    }
  }

  /**
   * Debounce. `cancel` drops a pending call.
   *
   * @example
   * const typed = page.debounce(500)
   * typed(search) // at every key: searches once the user stops typing
   */
  debounce(ms: number) {
    let cancel = () => {}
    const wait = (run: () => void) => {
      cancel()
      cancel = this.after(ms, run)
    }
    return Object.assign(wait, { cancel: () => cancel() })
  }

  setTitle(text: string) {
    this.window.navigationBarTitleText = text
  }

  /** Changes a button of the native bar. `index` is its place in the route's settings. */
  setTitleButton(index: number, change: Partial<TitleButton>) {
    const button = this.window.titleNView?.buttons?.[index]
    if (button) Object.assign(button, change)
  }

  /**
   * Sets and returns the initial text of the native bar's search field. Text typed before the page's code has loaded
   * is kept.
   */
  beginSearch(first: string) {
    const field = this.window.titleNView?.searchInput
    return field ? (field.text ??= first) : first
  }

  scrollTo(top: number, smooth = false) {
    this.scroller.value?.scrollTo({ top, behavior: smooth ? 'smooth' : 'instant' })
  }

  /** Registers a popup over this page while it is open, so that back closes it first. */
  layer = (close: () => void) => openLayer(close, this.id)

  /** Only for `runtime/pages`: calls all listeners and returns their results. */
  emit<Name extends keyof Hooks>(name: Name, ...payload: Parameters<Hooks[Name]>): ReturnType<Hooks[Name]>[] {
    const runs = [...(this.hooks.get(name) ?? [])] as ((...given: unknown[]) => ReturnType<Hooks[Name]>)[]
    return runs.flatMap((run) => {
      try {
        return [run(...payload)]
      } catch (error) {
        // An error in one listener is reported, but doesn't stop the others or the page stack.
        reportError(error)
        return []
      }
    })
  }

  /** Makes sure that show and hide events alternate, however quickly a page is covered and uncovered. */
  notifyVisible(seen: boolean) {
    if (seen === this.seen) return
    this.seen = seen
    this.emit(seen ? 'show' : 'hide')
  }

  hasListener = (name: keyof Hooks) => (this.hooks.get(name)?.size ?? 0) > 0

  end() {
    if (!this.open) return
    this.emit('unload')
    this.open = false
    for (const timer of this.timers) clearTimeout(timer)
    this.timers.clear()
    this.hooks.clear()
  }

  private hook<Name extends keyof Hooks>(name: Name, run: Hooks[Name]) {
    const runs = this.hooks.get(name) ?? new Set()
    this.hooks.set(name, runs.add(run))
    const stop = () => void runs.delete(run)
    if (getCurrentScope() && name !== 'unload') onScopeDispose(stop)
    return stop
  }
}

export const pageKey: InjectionKey<Page> = Symbol('page')

/** Returns the page of this view. Listeners end with the component that has added them. */
export function usePage<Query extends Record<string, string> = Record<string, string>>(): Page<Query> {
  const page = inject(pageKey, undefined)
  if (!page) throw new Error('usePage is for views inside a page')
  return page as Page<Query>
}
