const jobs = new Set<() => void>()
const whenIdle = globalThis.requestIdleCallback ?? ((run: () => void) => setTimeout(run, 50))

function runNext() {
  for (const job of jobs) {
    jobs.delete(job)
    job()
    break
  }
  if (jobs.size > 0) whenIdle(runNext)
}

/** Does small jobs one by one while the phone has nothing better to do. The answer takes the job back. */
export function onIdle(job: () => void): () => void {
  if (jobs.size === 0) whenIdle(runNext)
  jobs.add(job)
  return () => void jobs.delete(job)
}
