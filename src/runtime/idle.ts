const jobs = new Set<() => void>()

/** Phones that can't tell when they are idle are given some time between two jobs; others tell after a frame. */
const whenIdle = (run: (idle?: IdleDeadline) => void) =>
  'requestIdleCallback' in globalThis ? requestAnimationFrame(() => requestIdleCallback(run)) : setTimeout(run, 50)

/** A job may take about this long. */
const ENOUGH_MS = 8

let isWaiting = false
function wait() {
  if (jobs.size > 0 && !isWaiting) whenIdle(work)
  isWaiting = jobs.size > 0
}

function work(idle?: IdleDeadline) {
  isWaiting = false
  const [job] = jobs
  if (job && (!idle || idle.timeRemaining() > ENOUGH_MS)) {
    jobs.delete(job)
    job()
  }
  wait()
}

/** Does small jobs one by one while the phone has nothing better to do. The answer takes the job back. */
export function onIdle(job: () => void): () => void {
  jobs.add(job)
  wait()
  return () => void jobs.delete(job)
}
