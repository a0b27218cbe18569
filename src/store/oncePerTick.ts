/** Calls in the same tick share one request. */
export function oncePerTick<Answer>(request: () => Promise<Answer>): () => Promise<Answer> {
  let pending: Promise<Answer> | undefined
  return () => {
    if (!pending) {
      pending = request()
      setTimeout(() => (pending = undefined))
    }
    return pending
  }
}
