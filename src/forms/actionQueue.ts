import { nextTick, shallowReactive } from 'vue'
import { DOUBLE_TAP, usePage, type Page } from '@/runtime/pages'
import {
  areStale,
  CHANGED,
  withLoading,
  dependenciesOf,
  refreshStale,
  whenLoaded,
  tapTarget,
  waitUntil,
} from '@/runtime/ui'
import { isRecord } from '@/utils/record'
import { showTips } from '@/utils/system'

/** An action in progress, until the page shows its result. */
interface PageAction {
  action: object
  /** The row that contains the button; undefined for actions on the whole page. */
  row: string | undefined
  /** The arguments and all typed text: other input makes it another action. */
  input: string
  tapped: HTMLElement | undefined
  /** Neither waits for other actions nor blocks them. */
  isIndependent: boolean
  startedAt: number
  /** Another action waits for this one: skip the rest of its toast. */
  isBlocking: boolean
  skipToast: () => void
}

const BUSY = '上一步操作还未完成，请稍后再试'
/** No request and reload take longer (in milliseconds). An action that does is waiting for the user, as in a dialog. */
const TIMEOUT = 20_000

const onPage = new WeakMap<Page, Set<PageAction>>()

type Field = HTMLInputElement | HTMLTextAreaElement
const typedNow = () =>
  [...document.querySelectorAll<Field>('.page:not(.hidden) :is(input, textarea)')].map(({ value }) => value)

/**
 * Queues the actions of a page. Actions on different rows run in parallel. Any other action waits, under a loading
 * overlay, for those before it and for the data it depends on. If its button has changed by then, it is cancelled with
 * a message.
 */
export function useActionQueue(action: object, isIndependent: boolean) {
  const page = usePage()
  const all = onPage.get(page) ?? shallowReactive(new Set<PageAction>())
  onPage.set(page, all)
  /**
   * The last action that succeeded. On a fast network, the second half of a double tap comes after it and would undo
   * it.
   */
  let lastDone: PageAction | undefined

  /** Returns undefined if the same action is already running. */
  function enqueue(args: unknown[]) {
    const tap = tapTarget(page.tapped)
    const { row } = tap
    const input = JSON.stringify([args, typedNow()])
    const { tapped } = page
    const startedAt = performance.now()
    const isDoubleTap = (queued?: PageAction) =>
      queued?.action === action && tapped && queued.tapped === tapped && startedAt - queued.startedAt < DOUBLE_TAP
    const isSame = (queued: PageAction) => queued.action === action && queued.row === row && queued.input === input
    if (isDoubleTap(lastDone) || [...all].some((queued) => isSame(queued) || isDoubleTap(queued))) return undefined

    const dependencies = () => (isIndependent ? [] : dependenciesOf(page, row))
    const dependsOn = (other: PageAction) =>
      !isIndependent && !other.isIndependent && (!row || !other.row || other.row === row)
    const earlier = [...all].filter(dependsOn)
    const queued: PageAction = {
      action,
      row,
      input,
      tapped,
      isIndependent,
      startedAt,
      isBlocking: false,
      skipToast: () => {},
    }
    all.add(queued)
    page.isActing = true

    /** Returns the reason if the action is cancelled; empty if there is nothing to show. */
    async function wait() {
      for (const other of earlier) {
        other.isBlocking = true
        other.skipToast()
      }
      const isPending = () => earlier.some((other) => all.has(other))
      await Promise.race([waitUntil(() => !isPending()), new Promise<void>((resolve) => page.after(TIMEOUT, resolve))])
      if (isPending()) return BUSY
      await refreshStale(dependencies())
      // The failed reload has shown its own message.
      if (areStale(dependencies())) return ''
      await nextTick()
      // The user has left the page: cancel silently.
      if (!page.visible.value) return ''
      return tap.isUnchanged() ? undefined : CHANGED
    }

    const [first] = args
    return {
      /** The row or, outside a list, the id of the first argument. */
      subject: row ?? String((isRecord(first) ? first.id : first) ?? ''),
      hasToWait: earlier.length > 0 || areStale(dependencies()),
      async ready() {
        const error = await withLoading(wait())
        showTips(error ?? '')
        return error === undefined
      },
      markDone: () => (lastDone = queued),
      /** Leaves time to read a toast. */
      pause: (ms: number) =>
        new Promise<void>((resolve) => {
          if (queued.isBlocking) return resolve()
          queued.skipToast = resolve
          page.after(ms, resolve)
        }),
      /** Resolves once the page shows the new data. */
      settled: () => whenLoaded(dependencies()),
      end() {
        all.delete(queued)
        page.isActing = all.size > 0
      },
    }
  }

  return enqueue
}

export type QueuedAction = NonNullable<ReturnType<ReturnType<typeof useActionQueue>>>
