/** For work that callers may await or ignore. It rejects without a reason. */
export function ignoreUnhandled<Value>(work: Promise<Value>): Promise<Value> {
  const done = work.catch(() => Promise.reject())
  done.catch(() => {})
  return done
}
