/** Two taps within this time are one. */
export const DOUBLE_TAP = 400

/** Throttle: lets a tap through and drops those that follow too soon. An impatient thumb taps twice and means it once. */
export function firstTap<Given extends unknown[]>(run: (...given: Given) => unknown, ms = DOUBLE_TAP) {
  let last = -Infinity
  return (...given: Given) => {
    if (performance.now() - last < ms) return
    last = performance.now()
    run(...given)
  }
}
