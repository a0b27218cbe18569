import { shallowRef } from 'vue'
import type { FieldError } from '@/model/missing'
import type { Answer, Done, Failed } from '@/runtime/answer'
import { emitEvent, runAsEvent, type BusEvents } from '@/runtime/bus'
import { goBack, pressBack, usePage } from '@/runtime/pages'
import { withLoading, refreshRecords, refreshLists, showModal, type ModalOptions } from '@/runtime/ui'
import { otherUser } from '@/utils/session'
import { showTips } from '@/utils/system'
import { useActionQueue, type QueuedAction } from './actionQueue'
import { showFieldError } from './fieldError'
import { useLockedFields } from './lockedFields'
import { usePagePictures } from './pictures'
import { useUnconfirmed } from './unconfirmed'

interface SubmitOptions<Args extends unknown[], Data> {
  /** Error if the input is invalid: that of a field, see `missing`, or a message alone. */
  check?: (...args: Args) => FieldError | string | false | undefined | void
  /** Asks for confirmation first, see `useConfirm`. */
  question?: ModalOptions | undefined
  /** Covers the page until the answer arrives, with this text or the default one. */
  loading?: string | true
  /** Called at once on success, before toast and `wait`. `args`: the arguments of `run`. */
  onDone?: (data: Data, args: NoInfer<Args>) => void
  toast?: string | ((answer: Done<Data>, args: NoInfer<Args>) => string | undefined)
  /** Replaces the server's error message. */
  errorMessage?: string
  /** Milliseconds between the toast and `event`. */
  wait?: number
  /**
   * Bus event, or a function that reloads the page's data. Also runs if the user leaves early, or if the outcome is
   * unknown.
   */
  event?: (keyof BusEvents & string) | (() => unknown)
  /** Number of pages to go back, or a function that navigates elsewhere. Clears the form's draft. */
  leave?: number | ((data: Data) => void)
  /**
   * Looks up the record that an unconfirmed request may have created, if something depends on it, such as its photos.
   * Called after a lost answer and before a retry; a result counts as success. It has to match on every field that is
   * sent: a similar record is not the same. For actions that can succeed only once, see `orAlreadyDone`.
   */
  findExisting?: (...args: NoInfer<Args>) => Promise<Answer<Data | undefined>>
  /** Safe to repeat and independent of the page's data, such as a verification code, a search or a sign-in. */
  safeToRepeat?: boolean
}

/** Shows why a call failed, unless that is shown already. */
export const showFailure = ({ failed, isShown }: Failed) => void (isShown || showTips(failed || '操作失败'))

const REPEAT_QUESTION: ModalOptions = { content: '上次提交没有收到回复，可能已经成功。请先核对，确定继续提交吗？' }

/**
 * Submits an action of a page: check, confirmation, request, toast, `event`, `leave`. `act` may return nothing if it
 * ends without a request.
 *
 * Double taps are ignored, and taps during another action are queued (`actionQueue`). After a lost answer, a retry asks
 * for confirmation, even after a restart (`unconfirmed`).
 *
 * @example
 * const save = useSubmit(() => request({ … }), {
 *   check: () => missing(form, { name: '请输入姓名' }),
 *   toast: '保存成功',
 *   event: 'refreshFollow',
 *   leave: 1,
 * })
 * // <van-button :loading="save.busy" @click="save.run()">
 */
export function useSubmit<Args extends unknown[], Data>(
  act: (...args: Args) => Promise<Answer<Data> | void> | void,
  {
    check,
    question,
    loading,
    onDone,
    toast,
    errorMessage,
    wait = toast ? 1500 : 0,
    event,
    leave,
    findExisting,
    safeToRepeat = false,
  }: SubmitOptions<Args, Data> = {},
) {
  const page = usePage()
  const enqueue = useActionQueue(act, safeToRepeat)
  const requests = useUnconfirmed()
  const pictures = usePagePictures()
  const fields = useLockedFields()
  const sending = shallowRef(0)
  let closed = false
  page.onUnload(() => (closed = true))

  /**
   * The request in progress. The first back press waits for its answer, so that a refused form isn't lost; the second
   * one leaves.
   */
  let pending: Promise<unknown> | undefined
  let isLeaving = false
  page.onBack(() => {
    if (safeToRepeat || !page.hasForm || isLeaving || !pending) return false
    isLeaving = true
    void withLoading(pending)
    return true
  })

  async function submit(...args: Args) {
    const queued = enqueue(args)
    if (!queued) return
    try {
      if (queued.hasToWait && !(await queued.ready())) return
      const error = check?.(...args) || (!safeToRepeat && pictures.error())
      if (error) return showFieldError(error)
      if (question && !(await isConfirmed(question))) return
      sending.value++
      await send(queued, args).finally(() => sending.value--)
    } finally {
      fields.unlock()
      queued.end()
    }
  }

  /** The record that an earlier attempt created. */
  async function existingRecord(args: Args): Promise<Answer<Data> | undefined> {
    const answer = await findExisting?.(...args)
    if (!answer || 'failed' in answer) return answer
    return answer.data === undefined ? undefined : { data: answer.data }
  }

  async function actOrFind(args: Args) {
    const answer = await act(...args)
    const existing = answer && 'failed' in answer && answer.unconfirmed ? await existingRecord(args) : undefined
    return existing && 'data' in existing ? existing : answer
  }

  async function send(queued: QueuedAction, args: Args) {
    const isOther = otherUser()
    const isUnsure = requests.mayBeDone(queued.subject)
    const earlier = isUnsure && findExisting ? await existingRecord(args) : undefined
    if (isUnsure && !earlier) {
      if (!page.visible.value) await page.whenVisible()
      if (!(await isConfirmed(REPEAT_QUESTION))) return
    }
    if (leave !== undefined) fields.lock()
    const call = earlier ? Promise.resolve(earlier) : actOrFind(args)
    const response = safeToRepeat ? call : requests.track(call, queued.subject)
    pending = loading ? withLoading(response, loading === true ? undefined : loading) : response
    const answer = await response.finally(() => (pending = undefined))
    const userIsLeaving = isLeaving
    isLeaving = false
    if (!answer || isOther()) return
    if ('data' in answer) return finish(answer, args, queued, userIsLeaving)
    fields.unlock()
    const { failed, unconfirmed, isShown } = answer
    if (unconfirmed && !safeToRepeat) {
      notify()
      refreshLists()
      refreshRecords(page)
    }
    showFailure({ failed: errorMessage ?? failed, isShown })
  }

  const notify = () => (typeof event === 'string' ? emitEvent(event) : event && runAsEvent(event))

  /** Runs the steps after a success, until the page shows the new data or has closed. */
  async function finish(answer: Done<Data>, args: Args, queued: QueuedAction, userIsLeaving: boolean) {
    const { data } = answer
    queued.markDone()
    onDone?.(data, args)
    if (leave !== undefined) page.formSent()
    // The page closes after the toast. A reload in between must not restore the sent input.
    if (typeof leave === 'number') page.hasForm = false
    if (toast) showTips((typeof toast === 'string' ? toast : toast(answer, args)) ?? '')
    if (closed) return notify()
    if (!userIsLeaving && !event && leave === undefined) return
    const stop = page.onUnload(notify)
    if (!userIsLeaving) await queued.pause(wait)
    stop()
    const reloading = notify()
    // Wait until pages that the user has opened on top are closed.
    if (leave !== undefined) await page.whenVisible()
    if (typeof leave === 'number') goBack(leave)
    else if (userIsLeaving) pressBack()
    else {
      // `leave` may stay on the page: unlock the fields.
      fields.unlock()
      await leave?.(data)
    }
    await reloading
    await queued.settled()
  }

  return {
    get busy() {
      return sending.value > 0
    },
    run(...args: Args) {
      if (!closed) void submit(...args)
    },
  }
}

const isConfirmed = async (question: ModalOptions) => (await showModal(question)) === 'confirm'
