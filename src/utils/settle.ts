/** For work whose callers may wait for its end or let it go. A failure says no more than that it failed. */
export function quiet<Value>(work: Promise<Value>): Promise<Value> {
  const done = work.catch(() => Promise.reject())
  done.catch(() => {})
  return done
}
