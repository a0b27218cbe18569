import { beforeLoss, followForm, goBack, restoredForm, usePage, type Page, type Typed } from '@/runtime/pages'
import { showChoice, showModal } from '@/runtime/ui'
import { listFrom } from '@/model/rows'
import { sameSession, session } from '@/utils/session'
import { JCheckFormHistory, JSetFormHistory, type FormKey } from '@/utils/Jtools/drafts'
import { usePagePictures } from './pictures'
import { requestMarks } from './unconfirmed'

/**
 * Unsaved input of long forms. A form calls one of these:
 *
 * - `useDraft('clueForm', form)` for a new record. Leaving offers to save a draft, which fills the next new form.
 * - `useEdit(form)` for an existing record, filled by `take(record)`. Leaving offers to save the changes, which come
 *   back at the same address.
 * - `useLeaveGuard(form)` without a draft: leaving asks before it discards the input.
 * - `useSensitiveForm(form)` for identity papers and bank accounts: like `useLeaveGuard`, but never written to the list
 *   of drafts.
 *
 * Drafts are stored by the ids in the page's address, so links to a form have to name the customer or record that it is
 * for.
 *
 * A successful `useSubmit` with `leave` clears the draft; after any other way of sending, call `drop()`. If the page
 * closes without a question (session expired, app killed by the phone), the first three restore the input at the next
 * visit.
 */
export interface FormDraft {
  isRestored: boolean
  /** Fills in the server's values, except for fields that the user has changed. */
  take: (record: object) => void
  isChanged: () => boolean
  /** Clears the draft. Requests without an answer are still remembered. */
  drop: () => void
}

interface Kind {
  /** Key in the list of drafts. */
  place: string
  /** The stored draft, in the format of `changes` of `followForm`. */
  left: unknown
  /** The draft to store; `isAgreed` if the user chose to save it. */
  kept: (changes: Typed | null, isAgreed: boolean) => object | null
  /** Asks even if nothing has changed. */
  asksAlways?: boolean | undefined
  question: () => Promise<'keep' | 'drop' | 'stay'>
  /** Goes back one step of a multi-step form; false on the first step. */
  stepBack?: (() => boolean) | undefined
}

/** Unconfirmed requests of the form last opened under each draft key. */
const lostAt = new Map<string, Set<unknown>>()

/**
 * Stores unconfirmed requests with the draft, so that the reopened form still asks before it repeats one. An answer may
 * arrive after the page has closed, or when the form is open again.
 */
function useMarks(place: string, isMine: () => boolean) {
  const marks = requestMarks(usePage())
  const key = `${place} unanswered`
  const left = () => listFrom(JCheckFormHistory(key))
  const lay = (unsure: unknown[]) => JSetFormHistory(key, unsure.length > 0 ? unsure : null)

  for (const mark of left()) marks.unconfirmed.add(mark)
  lostAt.set(place, marks.unconfirmed)
  marks.onSettled = (mark) => {
    lostAt.get(place)?.delete(mark)
    if (isMine()) lay(left().filter((other) => other !== mark))
  }
  return { isSending: () => marks.pending.size > 0, keep: () => lay(marks.toStore()), drop: () => lay([]) }
}

function useFormDraft(form: object, { place, left, kept, asksAlways, question, stepBack }: Kind): FormDraft {
  const page = usePage()
  const pictures = usePagePictures()
  const { isRestored, take, changes } = followForm(form, left)
  const isChanged = () => changes() !== null
  let isOver = false

  // After a new sign-in, the stored drafts may belong to another user.
  const same = sameSession()
  const isMine = () => same() || !session.account()
  const marks = useMarks(place, isMine)
  /** Discarding the text keeps the unconfirmed requests: only an answer settles them. */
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
    // The form may have been sent while the dialog was open.
    if (answer === 'stay' || isOver) return
    ends[answer]()
    goBack()
  }
  page.onBack(() => {
    // While the form is being sent, the first back press waits for the answer (see `useSubmit`).
    if (isOver || marks.isSending()) return false
    if (stepBack?.()) return true
    if (!asksAlways && !isChanged() && !pictures.isSending()) return false
    void leave()
    return true
  })
  return { isRestored, take, isChanged, drop: ends.drop }
}

/** Asks before unsaved input without a draft is discarded. */
export const mayLose = async () => (await showModal({ content: '内容尚未保存，确定退出？' })) === 'confirm'

async function whetherToKeep() {
  const answer = await showChoice({ content: '是否保存后退出？', cancelColor: 'var(--hint)', confirmText: '确认' })
  return ({ confirm: 'keep', cancel: 'drop', back: 'stay' } as const)[answer]
}

interface DraftOptions {
  /** Distinguishes drafts further than the page's address does; `false`: one draft for all. */
  of?: string | false
  /** Leaving asks even if nothing has changed. */
  asksAlways?: boolean
}

/** The ids and phone numbers in a page's address. Names count only without them, as they may change. */
function namedBy({ query }: Page) {
  // These don't identify the record: the referring page, the mode and prefilled data.
  const { source: _, formType: __, detailInfo: ___, ...named } = query
  const told = Object.entries(named).filter(([, value]) => value && value !== 'add')
  const isKnown = told.some(([field]) => /phone$|id$/i.test(field))
  return told.flatMap(([field, value]) => (isKnown && /name$/i.test(field) ? [] : value))
}

/** For a new record. To keep only some fields, pass `reactive({ name: toRef(form, 'name') })`. */
export function useDraft(key: FormKey, form: object, { of = '', asksAlways }: DraftOptions = {}): FormDraft {
  const about = of === false ? [] : [of, ...namedBy(usePage())]
  const place = [key, ...about].filter(Boolean).join(':')
  const earlier = JCheckFormHistory(place)
  const blank = JSON.stringify(form)
  /** The page has prefilled the form. */
  const isFilled = () => !earlier && JSON.stringify(form) !== blank
  return useFormDraft(form, {
    place,
    left: earlier && { typed: earlier, known: {} },
    // Emptying the form keeps the earlier draft.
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

/** For the record that the page's address names. */
export const useEdit = (form: object): FormDraft => useFormDraft(form, { ...atAddress(), question: whetherToKeep })

/** For identity papers and bank accounts: no draft, and leaving asks before it discards the input. */
export function useSensitiveForm(form: object): Pick<FormDraft, 'take'> {
  const page = usePage()
  const marks = requestMarks(page)
  const pictures = usePagePictures()
  const { take, changes } = restoredForm('papers', form)
  let isOver = false
  page.formSent = () => void (isOver = true)
  page.onBack(() => {
    if (isOver || marks.pending.size > 0 || (!changes() && !pictures.isSending())) return false
    void mayLose().then((agreed) => agreed && !isOver && goBack())
    return true
  })
  return { take }
}

/** For a long form without a draft. `stepBack` handles back in a multi-step form. */
export const useLeaveGuard = (form: object, { stepBack }: Pick<Kind, 'stepBack'> = {}): FormDraft =>
  useFormDraft(form, {
    ...atAddress(),
    stepBack,
    question: async () => ((await mayLose()) ? 'drop' : 'stay'),
  })
