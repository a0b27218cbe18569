import { listFrom } from '@/model/rows'
import { beforeUnload, trackForm, goBack, useRestoredForm, usePage, type Page, type Typed } from '@/runtime/pages'
import { showChoice, showModal } from '@/runtime/ui'
import { JCheckFormHistory, JSetFormHistory, type FormKey } from '@/utils/Jtools/drafts'
import { sameSession, session } from '@/utils/session'
import { usePagePictures } from './pictures'
import { requestMarks } from './unconfirmed'

/**
 * Unsaved input of long forms. A form calls one of these:
 *
 * - `useDraft('clueForm', form)` for a new record. Leaving offers to save a draft, which fills the next new form.
 * - `useEdit(form)` for an existing record, filled by `fill(record)`. Leaving offers to save the changes, which come
 *   back at the same address.
 * - `useLeaveGuard(form)` without a draft: leaving asks before it discards the input.
 * - `useSensitiveForm(form)` for identity papers and bank accounts: like `useLeaveGuard`, but never written to the list
 *   of drafts.
 *
 * Drafts are stored by the ids in the page's address, so links to a form have to name the customer or record that it is
 * for.
 *
 * A successful `useSubmit` with `leave` clears the draft; after any other way of sending, call `discard()`. If the page
 * closes without a question (session expired, app killed by the phone), the first three restore the input at the next
 * visit.
 */
export interface FormDraft {
  isRestored: boolean
  /** Fills in the server's values, except for fields that the user has changed. */
  fill: (record: object) => void
  isChanged: () => boolean
  /** Clears the draft. Requests without an answer are still remembered. */
  discard: () => void
}

interface Kind {
  /** Key in the list of drafts. */
  draftKey: string
  /** The stored draft, in the format of `changes` of `trackForm`. */
  stored: unknown
  /** The draft to store; `isAgreed` if the user chose to save it. */
  toStore: (changes: Typed | null, isAgreed: boolean) => object | null
  /** Asks even if nothing has changed. */
  asksAlways?: boolean | undefined
  question: () => Promise<'save' | 'discard' | 'stay'>
  /** Goes back one step of a multi-step form; false on the first step. */
  stepBack?: (() => boolean) | undefined
}

/** Unconfirmed requests of the form last opened under each draft key. */
const unconfirmedIn = new Map<string, Set<unknown>>()

/**
 * Stores unconfirmed requests with the draft, so that the reopened form still asks before it repeats one. An answer may
 * arrive after the page has closed, or when the form is open again.
 */
function useMarks(draftKey: string, isMine: () => boolean) {
  const marks = requestMarks(usePage())
  const key = `${draftKey} unanswered`
  const stored = () => listFrom(JCheckFormHistory(key))
  const store = (unsure: unknown[]) => JSetFormHistory(key, unsure.length > 0 ? unsure : null)

  for (const mark of stored()) marks.unconfirmed.add(mark)
  unconfirmedIn.set(draftKey, marks.unconfirmed)
  marks.onSettled = (mark) => {
    unconfirmedIn.get(draftKey)?.delete(mark)
    if (isMine()) store(stored().filter((other) => other !== mark))
  }
  return { isSending: () => marks.pending.size > 0, save: () => store(marks.toStore()), clear: () => store([]) }
}

function useFormDraft(form: object, { draftKey, stored, toStore, asksAlways, question, stepBack }: Kind): FormDraft {
  const page = usePage()
  const pictures = usePagePictures()
  const { isRestored, fill, changes } = trackForm(form, stored)
  const isChanged = () => changes() !== null
  let isOver = false

  // After a new sign-in, the stored drafts may belong to another user.
  const same = sameSession()
  const isMine = () => same() || !session.account()
  const marks = useMarks(draftKey, isMine)
  /** Discarding the text keeps the unconfirmed requests: only an answer settles them. */
  function store(data: object | null) {
    JSetFormHistory(draftKey, data)
    marks.save()
  }
  function storeInput(isAgreed = false) {
    if (!isOver && isMine()) store(toStore(changes(), isAgreed))
  }
  const stop = beforeUnload(() => storeInput())
  page.onUnload(() => {
    storeInput()
    stop()
  })

  function finish(choice: 'save' | 'discard') {
    if (isOver) return
    if (choice === 'save') storeInput(true)
    else store(null)
    isOver = true
  }
  page.hasForm = true
  page.formSent = () => {
    finish('discard')
    marks.clear()
  }

  async function leave() {
    const answer = await question()
    // The form may have been sent while the dialog was open.
    if (answer === 'stay' || isOver) return
    finish(answer)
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
  return { isRestored, fill, isChanged, discard: () => finish('discard') }
}

/** Asks before unsaved input without a draft is discarded. */
export const confirmDiscard = async () => (await showModal({ content: '内容尚未保存，确定退出？' })) === 'confirm'

async function askToSave() {
  const answer = await showChoice({ content: '是否保存后退出？', cancelColor: 'var(--hint)', confirmText: '确认' })
  return ({ confirm: 'save', cancel: 'discard', back: 'stay' } as const)[answer]
}

interface DraftOptions {
  /** Distinguishes drafts further than the page's address does; `false`: one draft for all. */
  of?: string | false
  /** Leaving asks even if nothing has changed. */
  asksAlways?: boolean
}

/** The ids and phone numbers in a page's address. Names count only without them, as they may change. */
function identifiersIn({ query }: Page) {
  // These don't identify the record: the referring page, the mode and prefilled data.
  const { source: _, formType: __, detailInfo: ___, ...named } = query
  const parameters = Object.entries(named).filter(([, value]) => value && value !== 'add')
  const hasId = parameters.some(([field]) => /phone$|id$/i.test(field))
  return parameters.flatMap(([field, value]) => (hasId && /name$/i.test(field) ? [] : value))
}

/** For a new record. To keep only some fields, pass `reactive({ name: toRef(form, 'name') })`. */
export function useDraft(key: FormKey, form: object, { of = '', asksAlways }: DraftOptions = {}): FormDraft {
  const identifiers = of === false ? [] : [of, ...identifiersIn(usePage())]
  const draftKey = [key, ...identifiers].filter(Boolean).join(':')
  const earlier = JCheckFormHistory(draftKey)
  const blank = JSON.stringify(form)
  /** The page has prefilled the form. */
  const isFilled = () => !earlier && JSON.stringify(form) !== blank
  return useFormDraft(form, {
    draftKey,
    stored: earlier && { typed: earlier, known: {} },
    // Emptying the form keeps the earlier draft.
    toStore: (changes, isAgreed) => (changes || (isAgreed && isFilled()) ? form : earlier),
    asksAlways,
    question: askToSave,
  })
}

function storedByAddress() {
  const { address: draftKey } = usePage()
  return {
    draftKey,
    stored: JCheckFormHistory(draftKey),
    toStore: (changes: Typed | null) => changes,
  }
}

/** For the record that the page's address names. */
export const useEdit = (form: object): FormDraft => useFormDraft(form, { ...storedByAddress(), question: askToSave })

/** For identity papers and bank accounts: no draft, and leaving asks before it discards the input. */
export function useSensitiveForm(form: object): Pick<FormDraft, 'fill'> {
  const page = usePage()
  const marks = requestMarks(page)
  const pictures = usePagePictures()
  const { fill, changes } = useRestoredForm('papers', form)
  page.formSent = () => void (page.hasForm = false)
  page.onBack(() => {
    if (!page.hasForm || marks.pending.size > 0 || (!changes() && !pictures.isSending())) return false
    void confirmDiscard().then((agreed) => agreed && page.hasForm && goBack())
    return true
  })
  return { fill }
}

/** For a long form without a draft. `stepBack` handles back in a multi-step form. */
export const useLeaveGuard = (form: object, { stepBack }: Pick<Kind, 'stepBack'> = {}): FormDraft =>
  useFormDraft(form, {
    ...storedByAddress(),
    stepBack,
    question: async () => ((await confirmDiscard()) ? 'discard' : 'stay'),
  })
