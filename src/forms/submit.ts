import { reactive, shallowRef } from 'vue'
import type { Answer, Done } from '@/runtime/answer'
import { tellNews, type BusEvents } from '@/runtime/bus'
import { goBack, useKept, usePage, type Page } from '@/runtime/pages'
import { covered, isOld, readAgain, readThrough, showModal } from '@/runtime/ui'
import { handleEventEmit, showTips } from '@/utils'
import { underway } from '@/utils/request'
import { usePagePictures } from './pictures'
import { refuse } from './refuse'

export { covered }

interface SubmitOptions<Given extends unknown[], Data> {
  /** What keeps it from being sent, in words for the user; see `missing`. */
  check?: (...given: Given) => string | false | undefined | void
  /** Drops further taps for so many milliseconds, also when the first one ended at a check. */
  guard?: number
  /** Covers the page until the answer is there, with these words or the usual ones. */
  loading?: string | true
  /** At once on success: a draft is dropped, a trace left. */
  onDone?: (data: Data) => void
  toast?: string | ((answer: Done<Data>) => string | undefined)
  /** Said in place of the server's words when it refuses. */
  refusal?: string
  /** How long the toast may be read before the rest happens. */
  wait?: number
  /** Tells the other pages, also when the user leaves before the wait is over. */
  event?: (keyof BusEvents & string) | ((data: Data) => void)
  /** So many pages back, or where else to go. */
  leave?: number | ((data: Data) => void)
  /** Done twice it is no different, and it hangs on nothing that the page shows: a code, a search, a sign-in. */
  harmless?: boolean
}

/** Throttle: lets a tap through and drops those that follow too soon. */
export function firstTap<Given extends unknown[]>(run: (...given: Given) => unknown, ms = 3000) {
  let last = -Infinity
  return (...given: Given) => {
    if (performance.now() - last < ms) return
    last = performance.now()
    run(...given)
  }
}

/** For each page: whether something went out whose answer has not come. */
const sent = new WeakMap<Page, { isLost: boolean }>()

/** The phone may drop the app while it waits: then, too, nobody knows what became of it. */
function sentFrom(page: Page) {
  const known = sent.get(page)
  if (known) return known
  const state = reactive({ isLost: false })
  const note = () => void (state.isLost ||= page.isActing && underway.size > 0)
  document.addEventListener('visibilitychange', note)
  window.addEventListener('pagehide', note)
  page.onUnload(() => {
    document.removeEventListener('visibilitychange', note)
    window.removeEventListener('pagehide', note)
  })
  sent.set(page, useKept('sent', state))
  return state
}

const UNSURE = '刚才的提交没有收到回复，可能已经成功。请先核对，确定再次提交吗？'

/**
 * One action of a page at a time: first its check, then busy until the answer, then toast, wait, event, back. A refusal
 * shows its message; an action that ends without a call returns nothing.
 * `const save = useSubmit(() => request({ … }), { check: () => missing(form, { name: '请输入姓名' }), toast: '保存成功',
 * event: 'refreshFollow', leave: 1 })`, and in the view `<van-button :loading="save.busy" @click="save.run()">`.
 *
 * Nothing is done twice or by half (idempotence, double tap): it waits for the pictures of its page; after a success no
 * other action begins until the page shows what has changed, and when that could not be read, the next tap only reads
 * it; what went out without an answer asks before it goes out again, also after a restart.
 */
export function useSubmit<Given extends unknown[], Data>(
  act: (...given: Given) => Promise<Answer<Data> | void> | void,
  {
    check,
    guard = 0,
    loading,
    onDone,
    toast,
    refusal,
    wait = toast ? 1500 : 0,
    event,
    leave,
    harmless = false,
  }: SubmitOptions<Given, Data> = {},
) {
  const page = usePage()
  const known = sentFrom(page)
  const pictures = usePagePictures()
  const busy = shallowRef(false)
  let closed = false
  page.onUnload(() => (closed = true))

  const setBusy = (is: boolean) => (busy.value = page.isActing = is)

  async function submit(...given: Given) {
    const fault = check?.(...given) || (!harmless && pictures.fault())
    if (fault) return refuse(fault)
    let isDone = false
    setBusy(true)
    try {
      if (!harmless && known.isLost && (await showModal({ content: UNSURE })) !== 'confirm') return
      const going = Promise.resolve(act(...given))
      const answer = await (loading ? covered(going, loading === true ? undefined : loading) : going)
      if (!harmless) known.isLost = answer !== undefined && 'failed' in answer && answer.lost === 'twice'
      isDone = answer !== undefined && 'data' in answer
      if (answer && 'data' in answer) succeed(answer)
      else if (answer?.failed && !answer.told) showTips(refusal ?? answer.failed)
    } finally {
      if (!isDone) setBusy(false)
    }
  }

  function succeed(answer: Done<Data>) {
    const { data } = answer
    onDone?.(data)
    if (toast) showTips((typeof toast === 'string' ? toast : toast(answer)) ?? '')
    let told = false
    const tell = () => {
      if (told) return
      told = true
      if (typeof event === 'string') handleEventEmit(event)
      else if (event) tellNews(() => event(data))
    }
    if (closed) tell()
    page.onUnload(tell)
    if (!event && leave === undefined) return void setBusy(false)
    page.after(wait, () => {
      tell()
      void end(data)
    })
  }

  /** The page closes, or shows what has changed. */
  async function end(data: Data) {
    // What the user has opened on top meanwhile must not be closed in its place.
    if (leave !== undefined && !page.visible.value) return void page.after(500, () => void end(data))
    if (typeof leave === 'number') goBack(leave)
    else await leave?.(data)
    await readThrough(page)
    setBusy(false)
  }

  const tap = firstTap(submit, guard)
  return {
    get busy() {
      return busy.value
    },
    run(...given: Given) {
      if (closed || page.isActing) return
      // What the page shows does not hold any more: it is read first, and the user decides on what stands there then.
      if (!harmless && isOld(page)) void covered(readAgain(page))
      else tap(...given)
    },
  }
}
