/** Runs the first call at once, later ones when they have paused for `wait` ms, or about every `maxWait` ms. */
export function debounce(callback: () => void, wait = 500, maxWait = 3000): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined
  let isPending = false
  let lastRun = 0

  function run() {
    isPending = false
    lastRun = performance.now()
    startTimer()
    callback()
  }

  function startTimer() {
    clearTimeout(timer)
    timer = setTimeout(() => {
      timer = undefined
      if (isPending) run()
    }, wait)
  }

  return () => {
    if (timer === undefined) return run()
    isPending = true
    if (performance.now() - lastRun < maxWait) startTimer()
  }
}
