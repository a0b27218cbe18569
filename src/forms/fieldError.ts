import type { FieldError } from '@/model/missing'
import { showTips } from '@/utils/system'

/**
 * Shows a validation error. If it has a field, the field with that `name` is scrolled into view, focused, and marked
 * until its value changes.
 */
export function showFieldError(error: FieldError | string) {
  if (typeof error === 'string') return showTips(error)
  showTips(error.message)
  const all = document.querySelectorAll<HTMLElement>(`.page:not(.hidden) [name="${error.name}"]`)
  const named = [...all].find((field) => field.checkVisibility())
  if (!named) return
  const row = named.closest<HTMLElement>('.van-cell') ?? named
  // Radio buttons, photos and the like stand inside the named element.
  const control = named.querySelector<HTMLElement>('input, button, [tabindex="0"]') ?? named
  row.scrollIntoView({ block: 'center', behavior: 'smooth' })
  control.focus({ preventScroll: true })

  row.dataset.error = ''
  control.setAttribute('aria-invalid', 'true')
  const changes = new MutationObserver(clear)
  changes.observe(row, { subtree: true, childList: true, characterData: true, attributeFilter: ['aria-checked'] })
  row.addEventListener('input', clear, { once: true })
  // No event is fired when the app itself fills the field.
  const value = Object.getOwnPropertyDescriptor(Object.getPrototypeOf(control), 'value')
  const set = (text: string) => (value?.set?.call(control, text), clear())
  if (value) Object.defineProperty(control, 'value', { ...value, set })
  function clear() {
    changes.disconnect()
    Reflect.deleteProperty(control, 'value')
    delete row.dataset.error
    control.removeAttribute('aria-invalid')
  }
}
