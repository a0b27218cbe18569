/** Result of a call to the server: its data, or an error message for the user. */
export type Answer<Data> = Done<Data> | Failed

export interface Done<Data> {
  data: Data
  /** Message from the server. */
  message?: string
}

export interface Failed {
  /** Error message; empty if there is nothing to show. */
  failed: string
  /** Set if no response arrived: the server may have processed the call. Tells whether it can be repeated. */
  unconfirmed?: 'unsafeToRepeat' | 'safeToRepeat'
  /** The message has already been shown. */
  isShown?: boolean
}

/**
 * Returns undefined if the call has failed.
 *
 * @example
 * brands.value = dataOf(await hotBrands()) ?? brands.value
 */
export const dataOf = <Data>(answer: Answer<Data>): Data | undefined => ('data' in answer ? answer.data : undefined)

type Parts = Record<string, Answer<unknown> | Promise<Answer<unknown>>>
type Together<Asked extends Parts> = {
  [Name in keyof Asked]: Awaited<Asked[Name]> extends infer Given
    ? Given extends Done<infer Data>
      ? Data
      : never
    : never
}

/**
 * Combines several calls. If one fails, its error is returned. `into` converts the data.
 *
 * @example
 * together({ order: userOrder(id), partner: partner(of) }, ({ order, partner }) => …)
 */
export async function together<Asked extends Parts, Of = Together<Asked>>(
  asked: Asked,
  into: (parts: Together<Asked>) => Of = (parts) => parts as Of,
): Promise<Answer<Of>> {
  const names = Object.keys(asked)
  const answers = await Promise.all(names.map((name) => asked[name]))
  const parts: Record<string, unknown> = {}
  for (const [index, answer] of answers.entries()) {
    if (!answer || 'failed' in answer) return answer ?? { failed: '' }
    parts[names[index] ?? ''] = answer.data
  }
  return { data: into(parts as Together<Asked>) }
}

/**
 * Replaces an error with a default, for data that a page can do without.
 *
 * @example
 * together({ person: account(id), rights: orElse(rights(), []) })
 */
export const orElse = async <Data>(response: Promise<Answer<Data>>, data: Data): Promise<Done<Data>> => {
  const answer = await response
  return 'data' in answer ? answer : { data }
}

/** Replaces a refusal by the server with a default. A lost response stays an error, as a retry can help. */
export async function unlessRefused<Data>(response: Promise<Answer<Data>>, data: Data): Promise<Answer<Data>> {
  const answer = await response
  return 'failed' in answer && !answer.unconfirmed ? { data } : answer
}
