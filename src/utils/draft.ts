import { goBack, useKept, usePage } from '@/runtime/pages'
import { showChoice } from '@/runtime/ui'
import { JCheckFormHistory, JSetFormHistory, type FormKey } from './Jtools/drafts'

interface DraftOptions {
  /** False for a form that edits a record: an old draft must not cover it. */
  restore?: boolean
  /** False for a form that keeps its draft by a button of its own. */
  ask?: boolean
}

const isEmpty = (value: unknown) => !value || (Array.isArray(value) && value.length === 0)

/**
 * Nothing typed is lost: leaving asks whether to keep it, and the next visit or a reload brings it back.
 * `const draft = useDraft('clueForm', form)`, and `draft.drop()` once it is sent. A form that keeps only some of its
 * fields gives `reactive({ name: toRef(form, 'name') })`.
 */
export function useDraft(key: FormKey, form: object, { restore = true, ask = true }: DraftOptions = {}) {
  const page = usePage()
  let reloaded = false
  let leaving = false

  useKept(key, {
    get fields(): object | undefined {
      return leaving ? undefined : form
    },
    set fields(kept) {
      reloaded = true
      Object.assign(form, kept)
    },
  })
  if (restore && !reloaded) Object.assign(form, JCheckFormHistory(key))

  const holdsNothing = () => Object.values(form).every(isEmpty)
  const asText = () => JSON.stringify(form)
  let known = asText()

  function store(data: object | null) {
    leaving = true
    JSetFormHistory(key, data)
  }

  async function question() {
    const answer = await showChoice({ content: '是否保存后退出？', cancelColor: 'var(--hint)', confirmText: '确认' })
    if (answer === 'back') return
    store(answer === 'confirm' ? form : null)
    goBack()
  }

  page.onBack(() => {
    if (!ask || leaving || holdsNothing()) return false
    void question()
    return true
  })
  // A session that ends, or a phone that drops the app while a picker lies over the form, closes it without a question.
  function keepUnasked() {
    if (!restore || leaving || asText() === known) return
    known = asText()
    JSetFormHistory(key, holdsNothing() ? null : form)
  }
  page.onHide(keepUnasked)
  page.onUnload(keepUnasked)

  return { keep: () => store(form), drop: () => store(null) }
}
