import { usePage } from '@/runtime/pages'

const FIELD = 'input, textarea, [contenteditable]'

/** Nothing can be typed into a form that is on its way: it would be lost as the page closes. */
export function useHeldFields() {
  const page = usePage()
  let isHeld = false
  function putDown() {
    const field = document.activeElement
    if (isHeld && page.visible.value && field instanceof HTMLElement && field.matches(FIELD)) field.blur()
  }
  document.addEventListener('focusin', putDown)
  page.onUnload(() => document.removeEventListener('focusin', putDown))
  return {
    hold() {
      isHeld = page.hasForm
      putDown()
    },
    release: () => void (isHeld = false),
  }
}
