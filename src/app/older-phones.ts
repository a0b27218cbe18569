/**
 * Polyfills for iOS before 16 and web views before 110. The oldest supported versions are iOS 15.4 and web view 98:
 * newer features must be added here. Pages must stay usable if a style isn't supported.
 */
const lists: Pick<unknown[], 'toReversed' | 'toSorted' | 'toSpliced' | 'with'> & ThisType<unknown[]> = {
  toReversed() {
    return [...this].reverse()
  },
  toSorted(compare) {
    return [...this].sort(compare)
  },
  toSpliced(start: number, many?: number, ...instead: unknown[]) {
    const copy = [...this]
    copy.splice(start, many ?? copy.length, ...instead)
    return copy
  },
  with(at, value) {
    const copy = [...this]
    copy[at < 0 ? copy.length + at : at] = value
    return copy
  },
}
const elements: Pick<Element, 'checkVisibility'> & ThisType<Element> = {
  checkVisibility() {
    return this.getClientRects().length > 0
  },
}
/** Sets only the attribute: look.css blocks taps on inert elements. */
const controls: Pick<HTMLElement, 'inert'> & ThisType<HTMLElement> = {
  get inert() {
    return this.hasAttribute('inert')
  },
  set inert(isInert) {
    this.toggleAttribute('inert', isInert)
  },
}
const signals: Pick<typeof AbortSignal, 'timeout'> = {
  timeout(ms) {
    const patience = new AbortController()
    setTimeout(() => patience.abort(), ms)
    return patience.signal
  },
}

const pairs: [object, object][] = [
  [Array.prototype, lists],
  [Element.prototype, elements],
  [HTMLElement.prototype, controls],
  [AbortSignal, signals],
]
for (const [of, parts] of pairs)
  for (const [name, part] of Object.entries(Object.getOwnPropertyDescriptors(parts)))
    if (!(name in of)) Object.defineProperty(of, name, { ...part, enumerable: false })
