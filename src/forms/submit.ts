import { shallowRef } from 'vue'
import type { Answer, Done, Failed } from '@/runtime/answer'
import { emitEvent, tellNews, type BusEvents } from '@/runtime/bus'
import { goBack, pressBack, usePage } from '@/runtime/pages'
import { covered, lookUpRecords, refreshLists, showModal, type ModalOptions } from '@/runtime/ui'
import { showTips } from '@/utils'
import { otherPerson } from '@/utils/session'
import { useHeldFields } from './held'
import { usePagePictures } from './pictures'
import { refuse } from './refuse'
import { useTurns, type Turn } from './turns'
import { useUnanswered } from './unanswered'

interface SubmitOptions<Given extends unknown[], Data> {
  /** What keeps it from being sent, in words for the user; see `missing`. */
  check?: (...given: Given) => string | false | undefined | void
  /** Has to be confirmed before it is sent; see `useAsked`. */
  question?: ModalOptions | undefined
  /** Covers the page until the answer is there, with these words or the usual ones. */
  loading?: string | true
  /** At once on success: a trace is left. `given` is what `run` was given. */
  onDone?: (data: Data, given: NoInfer<Given>) => void
  toast?: string | ((answer: Done<Data>, given: NoInfer<Given>) => string | undefined)
  /** Said in place of the server's words when it refuses. */
  refusal?: string
  /** How long the toast may be read before the rest happens. */
  wait?: number
  /**
   * Tells the other pages, or reads anew what the page shows: also when the user leaves before the wait is over, and when
   * nobody knows whether it was done.
   */
  event?: (keyof BusEvents & string) | (() => unknown)
  /** So many pages back, or where else to go: what was typed on the page is then done with. */
  leave?: number | ((data: Data) => void)
  /**
   * Finds what it has made, where something hangs on that, such as its photos. Asked when no answer came, and before it
   * goes out again: what is found is a success. So it must say all that would go out now; what is only alike doesn't
   * count. For what can be done only once, see `orAlreadyDone`.
   */
  found?: (...given: NoInfer<Given>) => Promise<Answer<Data | undefined>>
  /** Done twice it is no different, and it hangs on nothing that the page shows: a code, a search, a sign-in. */
  harmless?: boolean
}

/** Nobody is to wonder whether his tap was heard. */
const FAILED = '操作失败'

/** Shows why a call failed, unless the user has read it already. */
export const showFailure = ({ failed, told }: Failed) => void (told || showTips(failed || FAILED))

const UNSURE: ModalOptions = { content: '上次提交没有收到回复，可能已经成功。请先核对，确定继续提交吗？' }

/**
 * An action of a page: first its check, then busy until the answer, then toast, wait, event, back. A refusal shows its
 * message and leads to the field that it names; an action that ends without a call returns nothing.
 * `const save = useSubmit(() => request({ … }), { check: () => missing(form, { name: '请输入姓名' }), toast: '保存成功',
 * event: 'refreshFollow', leave: 1 })`, and in the view `<van-button :loading="save.busy" @click="save.run()">`.
 *
 * Nothing is done twice or by half, and no tap is lost (idempotence, double tap): when it goes out is up to `turns`; what
 * went out without an answer asks before it goes out again, also after a restart.
 */
export function useSubmit<Given extends unknown[], Data>(
  act: (...given: Given) => Promise<Answer<Data> | void> | void,
  {
    check,
    question,
    loading,
    onDone,
    toast,
    refusal,
    wait = toast ? 1500 : 0,
    event,
    leave,
    found,
    harmless = false,
  }: SubmitOptions<Given, Data> = {},
) {
  const page = usePage()
  const begin = useTurns(act, harmless)
  const unanswered = useUnanswered()
  const pictures = usePagePictures()
  const fields = useHeldFields()
  const sending = shallowRef(0)
  let closed = false
  page.onUnload(() => (closed = true))

  /**
   * A form that is left while it is being sent would be lost if it is refused: the first back waits for the answer, the
   * second one leaves.
   */
  let going: Promise<unknown> | undefined
  let isLeaving = false
  page.onBack(() => {
    if (harmless || !page.hasForm || isLeaving || !going) return false
    isLeaving = true
    void covered(going)
    return true
  })

  async function submit(...given: Given) {
    const turn = begin(given)
    if (!turn) return
    try {
      if (turn.hasToWait && !(await turn.comes())) return
      const fault = check?.(...given) || (!harmless && pictures.fault())
      if (fault) return refuse(fault)
      if (question && !(await agrees(question))) return
      sending.value++
      await send(turn, given).finally(() => sending.value--)
    } finally {
      fields.release()
      turn.end()
    }
  }

  /** What an earlier try has made. */
  async function lookFor(given: Given): Promise<Answer<Data> | undefined> {
    const answer = await found?.(...given)
    if (!answer || 'failed' in answer) return answer
    return answer.data === undefined ? undefined : { data: answer.data }
  }

  async function actOrFind(given: Given) {
    const answer = await act(...given)
    const made = answer && 'failed' in answer && answer.lost ? await lookFor(given) : undefined
    return made && 'data' in made ? made : answer
  }

  async function send(turn: Turn, given: Given) {
    const isOther = otherPerson()
    const isUnsure = unanswered.isUnsure(turn.about)
    const earlier = isUnsure && found ? await lookFor(given) : undefined
    if (isUnsure && !earlier) {
      if (!page.visible.value) await page.here()
      if (!(await agrees(UNSURE))) return
    }
    if (leave !== undefined) fields.hold()
    const call = earlier ? Promise.resolve(earlier) : actOrFind(given)
    const answered = harmless ? call : unanswered.sent(call, turn.about)
    going = loading ? covered(answered, loading === true ? undefined : loading) : answered
    const answer = await answered.finally(() => (going = undefined))
    const leaves = isLeaving
    isLeaving = false
    if (!answer || isOther()) return
    if ('data' in answer) return follow(answer, given, turn, leaves)
    fields.release()
    const { failed, lost, told } = answer
    if (lost && !harmless) {
      tell()
      refreshLists()
      lookUpRecords(page)
    }
    // The field that it names may lie on a page below.
    if (!told) (page.visible.value ? refuse : showTips)((refusal ?? failed) || FAILED)
  }

  const tell = () => (typeof event === 'string' ? emitEvent(event) : event && tellNews(event))

  /** What follows a success, until the page shows what has changed or has closed. */
  async function follow(answer: Done<Data>, given: Given, turn: Turn, leaves: boolean) {
    const { data } = answer
    turn.done()
    onDone?.(data, given)
    if (leave !== undefined) page.formSent()
    if (toast) showTips((typeof toast === 'string' ? toast : toast(answer, given)) ?? '')
    if (closed) return tell()
    if (!leaves && !event && leave === undefined) return
    const stop = page.onUnload(tell)
    if (!leaves) await turn.pause(wait)
    stop()
    const reading = tell()
    // What the user has opened on top meanwhile must not be closed in its place.
    if (leave !== undefined) await page.here()
    if (typeof leave === 'number') goBack(leave)
    else if (leaves) pressBack()
    else {
      // It may lead nowhere: a page that only reads anew goes on.
      fields.release()
      await leave?.(data)
    }
    await reading
    await turn.shown()
  }

  return {
    get busy() {
      return sending.value > 0
    },
    run(...given: Given) {
      if (!closed) void submit(...given)
    },
  }
}

const agrees = async (question: ModalOptions) => (await showModal(question)) === 'confirm'
