const jobs = new Set<() => void>()

/**
 * Without `requestIdleCallback`, as in Safari, there is a pause of 50 ms between two jobs. Other browsers wait for
 * the next frame first.
 */
const whenIdle = (run: (idle?: IdleDeadline) => void) =>
  'requestIdleCallback' in globalThis ? requestAnimationFrame(() => requestIdleCallback(run)) : setTimeout(run, 50)

/** Idle time in milliseconds that a job may need. */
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

/** Runs small jobs one by one while the phone is idle. Returns a function that cancels the job. */
export function onIdle(job: () => void): () => void {
  jobs.add(job)
  wait()
  return () => void jobs.delete(job)
}
