/** Screen readers go on here. Fields are left out: focused, one would open the keyboard. */
export function moveFocus(element?: Element | null) {
  if (element instanceof HTMLElement && !element.matches('input, textarea')) element.focus({ preventScroll: true })
}
