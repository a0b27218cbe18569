import { usePage } from '@/runtime/pages'

const FIELD = 'input, textarea, [contenteditable]'

/** Blocks typing while a form is being sent: the page closes afterwards, and the input would be lost. */
export function useHeldFields() {
  const page = usePage()
  function putDown() {
    const field = document.activeElement
    if (page.visible.value && field instanceof HTMLElement && field.matches(FIELD)) field.blur()
  }
  const release = () => document.removeEventListener('focusin', putDown)
  page.onUnload(release)
  return {
    hold() {
      if (!page.hasForm) return
      document.addEventListener('focusin', putDown)
      putDown()
    },
    release,
  }
}
