import { nextTick, shallowReactive } from 'vue'
import { DOUBLE_TAP, usePage, type Page } from '@/runtime/pages'
import { areOld, CHANGED, covered, groundsOf, readAgain, readThrough, tapOn, until } from '@/runtime/ui'
import { showTips } from '@/utils'
import { isRecord } from '@/utils/record'

/** An action in progress, until the page shows its result. */
interface Begun {
  action: object
  /** The row that contains the button; undefined for actions on the whole page. */
  row: string | undefined
  /** The arguments and all typed text: other input makes it another action. */
  given: string
  tapped: HTMLElement | undefined
  /** Neither waits for other actions nor blocks them. */
  isFree: boolean
  began: number
  /** Another action waits for this one: skip the rest of its toast. */
  isAwaited: boolean
  hurry: () => void
}

const OCCUPIED = '上一步操作还未完成，请稍后再试'
/** Timeout in milliseconds for an action and the reload after it. */
const PATIENCE = 20_000

const onPage = new WeakMap<Page, Set<Begun>>()

type Field = HTMLInputElement | HTMLTextAreaElement
const typedNow = () =>
  [...document.querySelectorAll<Field>('.page:not(.hidden) :is(input, textarea)')].map(({ value }) => value)

/**
 * Queues the actions of a page. Actions on different rows run in parallel. Any other action waits, under a loading
 * overlay, for those before it and for the data it depends on. If its button has changed by then, it is cancelled
 * with a message.
 */
export function useTurns(action: object, isFree: boolean) {
  const page = usePage()
  const all = onPage.get(page) ?? shallowReactive(new Set<Begun>())
  onPage.set(page, all)
  /**
   * The last action that succeeded. On a fast network, the second half of a double tap comes after it and would undo
   * it.
   */
  let done: Begun | undefined

  /** Returns undefined if the same action is already running. */
  function begin(given: unknown[]) {
    const tap = tapOn(page)
    const { row } = tap
    const said = JSON.stringify([given, typedNow()])
    const { tapped } = page
    const began = performance.now()
    const isDoubled = (turn?: Begun) =>
      turn?.action === action && tapped && turn.tapped === tapped && began - turn.began < DOUBLE_TAP
    const isSame = (turn: Begun) => turn.action === action && turn.row === row && turn.given === said
    if (isDoubled(done) || [...all].some((turn) => isSame(turn) || isDoubled(turn))) return undefined

    const grounds = () => (isFree ? [] : groundsOf(page, row))
    const hangsOn = (other: Begun) => !isFree && !other.isFree && (!row || !other.row || other.row === row)
    const ahead = [...all].filter(hangsOn)
    const turn: Begun = { action, row, given: said, tapped, isFree, began, isAwaited: false, hurry: () => {} }
    all.add(turn)
    page.isActing = true

    /** Returns the reason if the action is cancelled; empty if there is nothing to show. */
    async function wait() {
      for (const other of ahead) {
        other.isAwaited = true
        other.hurry()
      }
      const isUnderWay = () => ahead.some((other) => all.has(other))
      await Promise.race([until(() => !isUnderWay()), new Promise<void>((done) => page.after(PATIENCE, done))])
      if (isUnderWay()) return OCCUPIED
      await readAgain(grounds())
      // The failed reload has shown its own message.
      if (areOld(grounds())) return ''
      await nextTick()
      // The user has left the page: cancel silently.
      if (!page.visible.value) return ''
      return tap.stands() ? undefined : CHANGED
    }

    const [first] = given
    return {
      /** The row or, outside a list, the id of the first argument. */
      about: row ?? String((isRecord(first) ? first.id : first) ?? ''),
      hasToWait: ahead.length > 0 || areOld(grounds()),
      async comes() {
        const fault = await covered(wait())
        showTips(fault ?? '')
        return fault === undefined
      },
      done: () => (done = turn),
      /** Leaves time to read a toast. */
      pause: (ms: number) =>
        new Promise<void>((done) => {
          if (turn.isAwaited) return done()
          turn.hurry = done
          page.after(ms, done)
        }),
      /** Resolves once the page shows the new data. */
      shown: () => readThrough(grounds()),
      end() {
        all.delete(turn)
        page.isActing = all.size > 0
      },
    }
  }

  return begin
}

export type Turn = NonNullable<ReturnType<ReturnType<typeof useTurns>>>
