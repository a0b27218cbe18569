export const GRANTED = 1

/** Never ends: after a refusal and its explanation, the page that has asked does nothing. */
export const neverSettles = () => new Promise<never>(() => {})

/** Shows the explanation, then rejects, for pages that handle a refusal. */
export function refusedAfter(explain: () => void) {
  return () => {
    explain()
    return Promise.reject()
  }
}
