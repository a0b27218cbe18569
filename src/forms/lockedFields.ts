import { usePage } from '@/runtime/pages'

const FIELD = 'input, textarea, [contenteditable]'

/** Blocks typing while a form is being sent: the page closes afterwards, and the input would be lost. */
export function useLockedFields() {
  const page = usePage()
  function blurField() {
    const field = document.activeElement
    if (page.visible.value && field instanceof HTMLElement && field.matches(FIELD)) field.blur()
  }
  const unlock = () => document.removeEventListener('focusin', blurField)
  page.onUnload(unlock)
  return {
    lock() {
      if (!page.hasForm) return
      document.addEventListener('focusin', blurField)
      blurField()
    },
    unlock,
  }
}
