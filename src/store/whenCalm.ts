/**
 * News can come in floods. The first is followed up at once, the rest together when they stop; while they go on and on,
 * now and then.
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
