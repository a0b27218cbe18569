/** At a start or a return, several parts of the app want the same at once: one question serves them all. */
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
