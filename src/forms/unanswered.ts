import { getCurrentInstance } from 'vue'
import type { Answer } from '@/runtime/answer'
import { keepState, usePage, type Page } from '@/runtime/pages'
import { underway } from '@/utils/request'

const ofPage = new WeakMap<Page, ReturnType<typeof beginMarks>>()

function beginMarks(page: Page) {
  /** The phone may drop the app while it waits for these: then, too, nobody knows what became of them. */
  const out = new Set<string>()
  const unsure = () => [...lost, ...(underway.size > 0 ? out : [])]
  const { kept } = keepState(page, 'unanswered', unsure)
  const lost = new Set<unknown>(Array.isArray(kept) ? kept : [])
  /** For a form that has outlived the page: the answer has come, and leaves nothing unsure. */
  const settled = (_mark: string) => {}
  return { out, lost, unsure, settled }
}

/** What went out from a page without an answer, and would be done twice. A form that outlives its page takes it along. */
export function marksOf(page: Page) {
  const marks = ofPage.get(page) ?? beginMarks(page)
  ofPage.set(page, marks)
  return marks
}

const counts = new WeakMap<object, number>()

/**
 * For one action of a page: each thing that it does has its mark, which only a success of its own takes away. It is known
 * again after a restart by the component of the action, and its place there.
 */
export function useUnanswered() {
  const page = usePage()
  const marks = marksOf(page)
  const { out, lost } = marks

  const view = getCurrentInstance()
  const place = (counts.get(view ?? page) ?? 0) + 1
  counts.set(view ?? page, place)
  const markOf = (about = '') => `${view?.type.__name ?? ''} ${place} ${about}`

  return {
    /** It may have been done already. */
    isUnsure: (about?: string) => lost.has(markOf(about)),
    async sent<Of extends Answer<unknown> | void>(going: Promise<Of>, about?: string): Promise<Of> {
      const mark = markOf(about)
      out.add(mark)
      const answer = await going.finally(() => out.delete(mark))
      if (answer && 'data' in answer) lost.delete(mark)
      else if (answer?.lost === 'twice') lost.add(mark)
      if (!lost.has(mark)) marks.settled(mark)
      return answer
    },
  }
}
