/**
 * Debounce with a leading call: the first call runs at once, later ones when they have paused for `calm` ms, or about
 * every `longest` ms if they don't.
 */
export function whenCalm(follow: () => void, calm = 500, longest = 3000): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined
  let isBehind = false
  let followed = 0

  function run() {
    isBehind = false
    followed = performance.now()
    wait()
    follow()
  }

  function wait() {
    clearTimeout(timer)
    timer = setTimeout(() => {
      timer = undefined
      if (isBehind) run()
    }, calm)
  }

  return () => {
    if (timer === undefined) return run()
    isBehind = true
    if (performance.now() - followed < longest) wait()
  }
}
