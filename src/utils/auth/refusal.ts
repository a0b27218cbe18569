export const GRANTED = 1

/** A user who has refused is told why it is needed; the page that asked stays as it is. */
export const unanswered = () => new Promise<never>(() => {})

/** Rejects after the explanation, for pages that want to know of a refusal. */
export function refusedAfter(explain: () => void) {
  return () => {
    explain()
    return Promise.reject()
  }
}
