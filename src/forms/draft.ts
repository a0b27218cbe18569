import { goBack, keepForm, refill, usePage } from '@/runtime/pages'
import { showChoice } from '@/runtime/ui'
import { JCheckFormHistory, JSetFormHistory, type FormKey } from '@/utils/Jtools/drafts'

interface DraftOptions {
  /** False for a form that opens with data of its own, such as a record to edit: an old draft must not cover it. */
  restore?: boolean
  /** Such a form takes the draft's place all the same: leaving it without keeping it drops both. */
  replaces?: boolean
  /** When leaving asks; else, once anything but 0 stands in the form. */
  asks?: () => boolean
  /** The word that keeps the draft. */
  confirmText?: string
}

const isEmpty = (value: unknown) => !value || (Array.isArray(value) && value.length === 0)
const isBare = (form: object) => Object.values(form).every(isEmpty)

/**
 * Nothing typed is lost: leaving asks whether to keep it, and the next visit or a reload brings it back.
 * `const draft = useDraft('clueForm', form)`, and `draft.drop()` once it is sent. A form that keeps only some of its
 * fields gives `reactive({ name: toRef(form, 'name') })`.
 */
export function useDraft(
  key: FormKey,
  form: object,
  { restore = true, replaces = restore, asks = () => !isBare(form), confirmText = '确认' }: DraftOptions = {},
) {
  const page = usePage()
  const kept = keepForm(key, form)
  let leaving = false
  if (restore && !kept.isBack) refill(form, JCheckFormHistory(key))

  const asText = () => JSON.stringify(form)
  let known = asText()

  function end() {
    leaving = true
    kept.end()
  }

  function store(data: object | null) {
    end()
    JSetFormHistory(key, data)
  }

  async function question() {
    const answer = await showChoice({ content: '是否保存后退出？', cancelColor: 'var(--hint)', confirmText })
    // It may have been sent while the question stood.
    if (answer === 'back' || leaving) return
    if (answer === 'confirm') store(form)
    // A draft that was not taken up here is that of something else.
    else if (replaces) store(null)
    else end()
    goBack()
  }

  page.onBack(() => {
    if (leaving || !asks()) return false
    void question()
    return true
  })
  // A session that ends, or a phone that drops the app while a picker lies over the form, closes it without a question.
  function keepUnasked() {
    if (!restore || leaving || asText() === known) return
    known = asText()
    JSetFormHistory(key, isBare(form) || !asks() ? null : form)
  }
  page.onHide(keepUnasked)
  page.onUnload(keepUnasked)

  return {
    keep: () => store(form),
    drop: () => store(null),
    /** It is sent, and the draft was not its own. */
    end,
    /** Fills it with the record that it changes; what was typed stays. */
    take: kept.take,
  }
}
