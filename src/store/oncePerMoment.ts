/** Calls in the same tick share one request. */
export function oncePerMoment<Answer>(ask: () => Promise<Answer>): () => Promise<Answer> {
  let asked: Promise<Answer> | undefined
  return () => {
    if (!asked) {
      asked = ask()
      setTimeout(() => (asked = undefined))
    }
    return asked
  }
}
