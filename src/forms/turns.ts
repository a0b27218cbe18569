import { nextTick, shallowReactive } from 'vue'
import { DOUBLE_TAP, usePage, type Page } from '@/runtime/pages'
import { areOld, CHANGED, covered, groundsOf, readAgain, readThrough, tapOn, until } from '@/runtime/ui'
import { showTips } from '@/utils'
import { isRecord } from '@/utils/record'

/** Something that a user has begun, until the page shows what came of it. */
interface Begun {
  action: object
  /** The row whose button was tapped; nothing: the page as a whole. */
  row: string | undefined
  /** What it was given, and what stood in the fields then: with another name it is another thing. */
  given: string
  /** The button. */
  tapped: HTMLElement | undefined
  /** Hangs on nothing, and nothing hangs on it. */
  isFree: boolean
  began: number
  /** Something else waits for it: whoever taps on has read its toast. */
  isAwaited: boolean
  hurry: () => void
}

const OCCUPIED = '上一步操作还未完成，请稍后再试'
/** No answer, with what is read after it, takes longer: what does waits for a person. */
const PATIENCE = 20_000

const onPage = new WeakMap<Page, Set<Begun>>()

type Field = HTMLInputElement | HTMLTextAreaElement
const typedNow = () =>
  [...document.querySelectorAll<Field>('.page:not(.hidden) :is(input, textarea)')].map(({ value }) => value)

/**
 * What may go out now. What concerns a row of its own goes out at once; everything else waits, under a cover, for what it
 * hangs on, and then goes out if what was tapped still says the same. Else the user reads why not.
 */
export function useTurns(action: object, isFree: boolean) {
  const page = usePage()
  const all = onPage.get(page) ?? shallowReactive(new Set<Begun>())
  onPage.set(page, all)
  /** On a quick line it is done by the second tap of an impatient thumb, which would take it back. */
  let done: Begun | undefined

  /** Gives nothing when the same is under way already. */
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

    /** Gives why it can't go out any more. */
    async function wait() {
      for (const other of ahead) {
        other.isAwaited = true
        other.hurry()
      }
      const isUnderWay = () => ahead.some((other) => all.has(other))
      await Promise.race([until(() => !isUnderWay()), new Promise<void>((done) => page.after(PATIENCE, done))])
      if (isUnderWay()) return OCCUPIED
      await readAgain(grounds())
      // Why something could not be read has been said.
      if (areOld(grounds())) return ''
      await nextTick()
      // A user who has left the page doesn't want it any more, and reads nothing about it elsewhere.
      if (!page.visible.value) return ''
      return tap.stands() ? undefined : CHANGED
    }

    const [first] = given
    return {
      /** The row or, where no list draws it, the thing that the action was given. */
      about: row ?? String((isRecord(first) ? first.id : first) ?? ''),
      hasToWait: ahead.length > 0 || areOld(grounds()),
      async comes() {
        const fault = await covered(wait())
        showTips(fault ?? '')
        return fault === undefined
      },
      done: () => (done = turn),
      /** So long a toast can be read. */
      pause: (ms: number) =>
        new Promise<void>((done) => {
          if (turn.isAwaited) return done()
          turn.hurry = done
          page.after(ms, done)
        }),
      /** Until the page shows what has changed. */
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
