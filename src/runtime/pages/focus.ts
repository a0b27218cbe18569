/** What was tapped last: `document.activeElement` doesn't tell, as iOS focuses no tapped button. */
let tapped: Element | undefined
document.addEventListener(
  'click',
  ({ target }) =>
    (tapped = target instanceof Element ? (target.closest('button, a, [tabindex]') ?? undefined) : undefined),
  { capture: true },
)

export const lastTapped = () => tapped

/** Screen readers go on here. Fields are left out: focused, one would open the keyboard. */
export function leadTo(element?: Element | null) {
  if (element instanceof HTMLElement && !element.matches('input, textarea')) element.focus({ preventScroll: true })
}
