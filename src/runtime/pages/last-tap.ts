/** Two taps within this time, in ms, are a double tap: users mean one. */
export const DOUBLE_TAP = 400

/** The last tap that was let through. `document.activeElement` doesn't tell, as iOS focuses no tapped button. */
export const lastTap = {
  control: undefined as HTMLElement | undefined,
  x: 0,
  y: 0,
  at: -Infinity,
  /** Its click is still being handled. */
  isNow: false,
}

/** The content of a page isn't a control, although the keyboard can focus it to scroll. */
export const controlOf = (element: Element) =>
  element.closest<HTMLElement>('button, a, .press, [tabindex]:not(.scroller)') ?? undefined

/** Throttle: lets a tap through and drops those that follow too soon. */
export function throttle<Given extends unknown[]>(run: (...given: Given) => unknown, ms = DOUBLE_TAP) {
  let last = -Infinity
  return (...given: Given) => {
    if (performance.now() - last < ms) return
    last = performance.now()
    run(...given)
  }
}
