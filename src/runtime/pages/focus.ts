/** What was tapped last: an iPhone gives its focus to fields alone. */
let tapped: Element | undefined
document.addEventListener(
  'click',
  ({ target }) =>
    (tapped = target instanceof Element ? (target.closest('button, a, [tabindex]') ?? undefined) : undefined),
  { capture: true },
)

export const lastTapped = () => tapped

/** Whoever hears the screen goes on here. A field would call the keyboard. */
export function leadTo(element?: Element | null) {
  if (element instanceof HTMLElement && !element.matches('input, textarea')) element.focus({ preventScroll: true })
}
