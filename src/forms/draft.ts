import { beforeLoss, followForm, goBack, restoredForm, usePage, type Page, type Typed } from '@/runtime/pages'
import { showChoice, showModal } from '@/runtime/ui'
import { listFrom } from '@/model/rows'
import { sameSession, session } from '@/utils/session'
import { JCheckFormHistory, JSetFormHistory, type FormKey } from '@/utils/Jtools/drafts'
import { usePagePictures } from './pictures'
import { marksOf } from './unanswered'

/**
 * What is typed is never lost, and what was not typed is never written back. Each form of some length says by one of
 * three calls what it is:
 *
 * - `useDraft('clueForm', form)` makes something new. Leaving asks whether to keep it, and the next new one begins with it.
 * - `useEdit(form)` changes what the page's address names, and is filled by `take(record)`. It asks once something is
 *   changed; what is kept waits for the same address.
 * - `useTyped(form)` has no draft: back asks before it throws typed work away.
 *
 * What is typed for one comes back for no other: it belongs to what the page's address names. So whoever opens a form
 * says there whom or what it is for, also where the form itself has no use for that.
 *
 * Each ends once a `useSubmit` of its page has sent it and leaves; what is handed on otherwise ends with `drop()`. Whoever
 * closes it in another way was not asked, such as a session that ends or a phone that drops the app: then all of them are
 * there again when the same person opens the page. Papers and bank accounts are not for the list of drafts: `usePapers`.
 */
export interface Work {
  /** It is back from an earlier visit. */
  isBack: boolean
  /** Fills it with what the server says now; what the user has typed stays. */
  take: (record: object) => void
  /** The user has changed something that is not sent yet. */
  isChanged: () => boolean
  /** It is done: nothing is left of what was typed. What went out without an answer still asks. */
  drop: () => void
}

interface Kind {
  /** Where it lies in the list of drafts. */
  place: string
  /** What lies there now, as `changes` of `followForm` told it. */
  left: unknown
  /** What is to lie there; `isAgreed` once the user has said that he wants to keep it. */
  kept: (changes: Typed | null, isAgreed: boolean) => object | null
  /** Also while nobody has changed anything. */
  asksAlways?: boolean | undefined
  question: () => Promise<'keep' | 'drop' | 'stay'>
  /** Leads to the step before; false on the first. */
  stepBack?: (() => boolean) | undefined
}

/** The marks of the form that stands at a place now, or stood there last. */
const lostAt = new Map<string, Set<unknown>>()

/**
 * What a form has sent without an answer asks when the form is back, too. The answer may still come after its page has
 * closed, also when the form stands again.
 */
function useMarks(place: string, isMine: () => boolean) {
  const marks = marksOf(usePage())
  const key = `${place} unanswered`
  const left = () => listFrom(JCheckFormHistory(key))
  const lay = (unsure: unknown[]) => JSetFormHistory(key, unsure.length > 0 ? unsure : null)

  for (const mark of left()) marks.lost.add(mark)
  lostAt.set(place, marks.lost)
  marks.settled = (mark) => {
    lostAt.get(place)?.delete(mark)
    if (isMine()) lay(left().filter((other) => other !== mark))
  }
  return { isSending: () => marks.out.size > 0, keep: () => lay(marks.unsure()), drop: () => lay([]) }
}

function useWork(form: object, { place, left, kept, asksAlways, question, stepBack }: Kind): Work {
  const page = usePage()
  const pictures = usePagePictures()
  const { isBack, take, changes } = followForm(form, left)
  const isChanged = () => changes() !== null
  let isOver = false

  // Once somebody has signed in anew, what lies on the phone may be somebody else's.
  const same = sameSession()
  const isMine = () => same() || !session.account()
  const marks = useMarks(place, isMine)
  /** Whatever becomes of the text, only an answer tells what became of what went out. */
  function lay(data: object | null) {
    JSetFormHistory(place, data)
    marks.keep()
  }
  function keepSoFar(isAgreed = false) {
    if (!isOver && isMine()) lay(kept(changes(), isAgreed))
  }
  const stop = beforeLoss(() => keepSoFar())
  page.onUnload(() => {
    keepSoFar()
    stop()
  })

  const end = (how: () => void) => () => {
    if (!isOver) how()
    isOver = true
  }
  const ends = { keep: end(() => keepSoFar(true)), drop: end(() => lay(null)) }
  page.hasForm = true
  page.formSent = () => {
    ends.drop()
    marks.drop()
  }

  async function leave() {
    const answer = await question()
    // It may have been sent while the question stood.
    if (answer === 'stay' || isOver) return
    ends[answer]()
    goBack()
  }
  page.onBack(() => {
    // While it is being sent, back waits for the answer; who insists finds it again if it is refused.
    if (isOver || marks.isSending()) return false
    if (stepBack?.()) return true
    if (!asksAlways && !isChanged() && !pictures.isSending()) return false
    void leave()
    return true
  })
  return { isBack, take, isChanged, drop: ends.drop }
}

/** Asks before typed work is thrown away that has no draft. */
export const mayLose = async () => (await showModal({ content: '内容尚未保存，确定退出？' })) === 'confirm'

async function whetherToKeep() {
  const answer = await showChoice({ content: '是否保存后退出？', cancelColor: 'var(--hint)', confirmText: '确认' })
  return ({ confirm: 'keep', cancel: 'drop', back: 'stay' } as const)[answer]
}

interface DraftOptions {
  /** What it is for besides whom or what the address names; `false`: one draft for all. */
  of?: string | false
  /** Leaving asks in any case. */
  asksAlways?: boolean
}

/** The ids and phone numbers of an address. A name may change: it counts only where there are none. */
function namedBy({ query }: Page) {
  // From where one came, that it is new, and a whole record to begin with.
  const { source: _, formType: __, detailInfo: ___, ...named } = query
  const told = Object.entries(named).filter(([, value]) => value && value !== 'add')
  const isKnown = told.some(([field]) => /phone$|id$/i.test(field))
  return told.flatMap(([field, value]) => (isKnown && /name$/i.test(field) ? [] : value))
}

/** Something new. A form that keeps only some of its fields gives `reactive({ name: toRef(form, 'name') })`. */
export function useDraft(key: FormKey, form: object, { of = '', asksAlways }: DraftOptions = {}): Work {
  const about = of === false ? [] : [of, ...namedBy(usePage())]
  const place = [key, ...about].filter(Boolean).join(':')
  const earlier = JCheckFormHistory(place)
  const blank = JSON.stringify(form)
  /** The page has filled it, and nobody has typed anything. */
  const isFilled = () => !earlier && JSON.stringify(form) !== blank
  return useWork(form, {
    place,
    left: earlier && { typed: earlier, known: {} },
    // A form that was emptied again leaves the earlier draft as it was.
    kept: (changes, isAgreed) => (changes || (isAgreed && isFilled()) ? form : earlier),
    asksAlways,
    question: whetherToKeep,
  })
}

function atAddress() {
  const { address: place } = usePage()
  return {
    place,
    left: JCheckFormHistory(place),
    kept: (changes: Typed | null) => changes,
  }
}

/** A change of the record that the page's address names. */
export const useEdit = (form: object): Work => useWork(form, { ...atAddress(), question: whetherToKeep })

/** Papers and bank accounts end with their page, and only with a word. */
export function usePapers(form: object): Pick<Work, 'take'> {
  const page = usePage()
  const marks = marksOf(page)
  const pictures = usePagePictures()
  const { take, changes } = restoredForm('papers', form)
  let isOver = false
  page.formSent = () => void (isOver = true)
  page.onBack(() => {
    if (isOver || marks.out.size > 0 || (!changes() && !pictures.isSending())) return false
    void mayLose().then((agreed) => agreed && !isOver && goBack())
    return true
  })
  return { take }
}

/** A long form without a draft; one of several steps says how back leads to the step before. */
export const useTyped = (form: object, { stepBack }: Pick<Kind, 'stepBack'> = {}): Work =>
  useWork(form, {
    ...atAddress(),
    stepBack,
    question: async () => ((await mayLose()) ? 'drop' : 'stay'),
  })
