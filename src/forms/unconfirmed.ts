import { getCurrentInstance } from 'vue'
import type { Answer } from '@/runtime/answer'
import { persistState, usePage, type Page } from '@/runtime/pages'
import { pendingWrites } from '@/utils/request'

const ofPage = new WeakMap<Page, ReturnType<typeof restoreMarks>>()

function restoreMarks(page: Page) {
  /** Requests in progress. If the phone kills the app now, their outcome is unknown. */
  const pending = new Set<string>()
  const toStore = () => [...unconfirmed, ...(pendingWrites.size > 0 ? pending : [])]
  const { stored } = persistState(page, 'unanswered', toStore)
  const unconfirmed = new Set<unknown>(Array.isArray(stored) ? stored : [])
  /** Called when a late answer settles a request, for forms that store these marks with their draft. */
  const onSettled = (_mark: string) => {}
  return { pending, unconfirmed, toStore, onSettled }
}

/** A page's requests with unknown outcome that would do harm if repeated. */
export function requestMarks(page: Page) {
  const marks = ofPage.get(page) ?? restoreMarks(page)
  ofPage.set(page, marks)
  return marks
}

const counts = new WeakMap<object, number>()

/**
 * Tracks the requests of one action by what they are about. Only a successful answer clears a mark. After a restart,
 * marks are matched by component name and the action's position in it.
 */
export function useUnconfirmed() {
  const page = usePage()
  const marks = requestMarks(page)
  const { pending, unconfirmed } = marks

  const view = getCurrentInstance()
  const position = (counts.get(view ?? page) ?? 0) + 1
  counts.set(view ?? page, position)
  const markOf = (subject = '') => `${view?.type.__name ?? ''} ${position} ${subject}`

  return {
    /** An earlier attempt may have succeeded. */
    mayBeDone: (subject?: string) => unconfirmed.has(markOf(subject)),
    async track<Of extends Answer<unknown> | void>(response: Promise<Of>, subject?: string): Promise<Of> {
      const mark = markOf(subject)
      pending.add(mark)
      const answer = await response.finally(() => pending.delete(mark))
      if (answer && 'data' in answer) unconfirmed.delete(mark)
      else if (answer?.unconfirmed === 'unsafeToRepeat') unconfirmed.add(mark)
      if (!unconfirmed.has(mark)) marks.onSettled(mark)
      return answer
    },
  }
}
