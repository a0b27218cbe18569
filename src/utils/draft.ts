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
 * `const draft = useDraft('clueForm', () => form, (kept) => Object.assign(form, kept))`, and `draft.drop()` once sent.
 */
export function useDraft<Fields extends object>(
  key: FormKey,
  read: () => Fields,
  write: (kept: Partial<Fields>) => void,
  { restore = true, ask = true }: DraftOptions = {},
) {
  const page = usePage()
  let reloaded = false
  let leaving = false

  useKept(key, {
    get fields(): Fields | undefined {
      return leaving ? undefined : read()
    },
    set fields(kept) {
      reloaded = true
      if (kept) write(kept)
    },
  })
  const saved = restore && !reloaded && JCheckFormHistory(key)
  if (saved) write(saved)

  const holdsNothing = () => Object.values(read()).every(isEmpty)
  const asText = () => JSON.stringify(read())
  let known = asText()

  function store(fields: Fields | null) {
    leaving = true
    JSetFormHistory(key, fields)
  }

  async function question() {
    const answer = await showChoice({ content: '是否保存后退出？', cancelColor: 'var(--hint)', confirmText: '确认' })
    if (answer === 'back') return
    store(answer === 'confirm' ? read() : null)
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
    JSetFormHistory(key, holdsNothing() ? null : read())
  }
  page.onHide(keepUnasked)
  page.onUnload(keepUnasked)

  return { keep: () => store(read()), drop: () => store(null) }
}
