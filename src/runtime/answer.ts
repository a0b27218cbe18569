/** What a call to the server brings: its data or, in words for the user, why there is none. */
export type Answer<Data> = Done<Data> | Failed

export interface Done<Data> {
  data: Data
  /** What the server says to it. */
  words?: string
}

export interface Failed {
  /** Empty where there is nothing to say. */
  failed: string
  /** No answer came, and nobody knows whether the server has done it; sent again, some things are done `twice`. */
  lost?: 'twice' | 'harmless'
  /** The user has read the reason already. */
  told?: boolean
}

/** For who keeps what he has when nothing comes: `brands.value = dataOf(await hotBrands()) ?? brands.value`. */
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
 * Several calls as one, all or nothing: `together({ order: userOrder(id), partner: partner(of) })`, with a function
 * behind them for what the page makes of their data.
 */
export async function together<Asked extends Parts, Of = Together<Asked>>(
  asked: Asked,
  into: (parts: Together<Asked>) => Of = (parts) => parts as Of,
): Promise<Answer<Of>> {
  const names = Object.keys(asked)
  const answers = await Promise.all(names.map((name) => asked[name]))
  const parts: Record<string, unknown> = {}
  for (const [place, answer] of answers.entries()) {
    if (!answer || 'failed' in answer) return answer ?? { failed: '' }
    parts[names[place] ?? ''] = answer.data
  }
  return { data: into(parts as Together<Asked>) }
}

/** For what a page can do without: `together({ person: account(id), rights: orElse(rights(), []) })`. */
export const orElse = async <Data>(coming: Promise<Answer<Data>>, data: Data): Promise<Done<Data>> => {
  const answer = await coming
  return 'data' in answer ? answer : { data }
}
