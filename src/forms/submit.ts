import { shallowRef } from 'vue'
import type { BusEvents } from '@/runtime/bus'
import { goBack, usePage, type Page } from '@/runtime/pages'
import { hideLoading, showLoading } from '@/runtime/ui'
import type { Answer, Done } from '@/runtime/answer'
import { handleEventEmit, showTips } from '@/utils'
import { refuse } from './refuse'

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
}

/** Lets a tap through and drops those that follow too soon. */
export function firstTap<Given extends unknown[]>(run: (...given: Given) => unknown, ms = 3000) {
  let last = -Infinity
  return (...given: Given) => {
    if (performance.now() - last < ms) return
    last = performance.now()
    run(...given)
  }
}

/** For the rest of an action whose success is told already: on a slow line the toast is gone long before its end. */
export function tellMeanwhile<Result>(words: string, work: Promise<Result>): Promise<Result> {
  showTips(words)
  const timer = setTimeout(showLoading, 3000)
  return work.finally(() => clearTimeout(timer))
}

/** Covers the page while the server is asked, in an action that asks the user first: `loading` would lie over that. */
export async function covered<Result>(work: Promise<Result>): Promise<Result> {
  showLoading()
  return work.finally(hideLoading)
}

const acting = new WeakSet<Page>()

/**
 * One action of a page at a time: first its check, then busy until the answer, then toast, wait, event, back. A refusal
 * shows its message; an action that ends without a call returns nothing.
 * `const save = useSubmit(() => request({ … }), { check: () => missing(form, { name: '请输入姓名' }), toast: '保存成功',
 * event: 'refreshFollow', leave: 1 })`, and in the view `<van-button :loading="save.busy" @click="save.run()">`.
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
  }: SubmitOptions<Given, Data> = {},
) {
  const page = usePage()
  const busy = shallowRef(false)
  let closed = false
  page.onUnload(() => (closed = true))

  function setBusy(is: boolean) {
    busy.value = is
    if (is) acting.add(page)
    else acting.delete(page)
  }

  async function submit(...given: Given) {
    const fault = check?.(...given)
    if (fault) return refuse(fault)
    let isLeaving = false
    setBusy(true)
    if (loading) showLoading(loading === true ? {} : { title: loading })
    try {
      const answer = await act(...given)
      if (answer && 'data' in answer) isLeaving = succeed(answer)
      else if (answer?.failed && !answer.told) showTips(refusal ?? answer.failed)
    } finally {
      if (loading) hideLoading()
      // A page that is about to close takes no second tap while its toast stands.
      if (!isLeaving) setBusy(false)
    }
  }

  /** Whether the page is about to close. */
  function succeed(answer: Done<Data>): boolean {
    const { data } = answer
    onDone?.(data)
    if (toast) showTips((typeof toast === 'string' ? toast : toast(answer)) ?? '')
    let told = false
    const tell = () => {
      if (told) return
      told = true
      if (typeof event === 'string') handleEventEmit(event)
      else event?.(data)
    }
    if (closed) tell()
    page.onUnload(tell)
    page.after(wait, () => {
      tell()
      if (leave) close(data)
    })
    return leave !== undefined && !closed
  }

  function close(data: Data) {
    // What the user has opened on top meanwhile must not be closed in its place.
    if (!page.visible.value) return page.after(500, () => close(data))
    setBusy(false)
    if (typeof leave === 'number') goBack(leave)
    else leave?.(data)
  }

  const tap = firstTap(submit, guard)
  return {
    get busy() {
      return busy.value
    },
    run(...given: Given) {
      if (!acting.has(page)) tap(...given)
    },
  }
}
