/**
 * A native shell puts its own versions of abilities on `window.phone` before the app starts. For those that it leaves
 * out, and in a plain browser, the browser's version is used.
 */
declare global {
  interface Window {
    phone?: Record<string, unknown>
  }
}

export function ability<Run extends (...given: never[]) => unknown>(name: string, browser: Run): Run {
  const native = typeof window === 'undefined' ? undefined : window.phone?.[name]
  // `this` is the browser's version, so that the shell can call it.
  return typeof native === 'function' ? (native.bind(browser) as Run) : browser
}
