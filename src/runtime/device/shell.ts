/**
 * A native shell puts its own versions of abilities on `window.phone` before the app starts.
 * What it leaves out, and everything in a plain browser, runs the browser's way.
 */
declare global {
  interface Window {
    phone?: Record<string, unknown>
  }
}

export function ability<Run extends (...given: never[]) => unknown>(name: string, browser: Run): Run {
  const native = typeof window === 'undefined' ? undefined : window.phone?.[name]
  // A shell can go on with the browser's version, which is its `this`.
  return typeof native === 'function' ? (native.bind(browser) as Run) : browser
}
