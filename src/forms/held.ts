import { usePage } from '@/runtime/pages'

const FIELD = 'input, textarea, [contenteditable]'

/** Nothing can be typed into a form that is on its way: it would be lost as the page closes. */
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
