import type { Rows } from '@/runtime/ui'

/** What the back end answers: code 0 is success. Codes may come as text, or under the names that older calls use. */
export interface Envelope<Data> {
  code?: number | string
  data: Data
  message: string
}

/**
 * A call that brought no envelope: the reason in words, and no code but for native pages, which look for one, and for
 * a sign-out, which is glad to hear that the session is over.
 */
export interface CallError {
  code?: -1 | 401
  data?: undefined
  message: string
}

/** Nothing at all comes back when a signed-out app is told that it is signed out. */
export type Answer<Data> = Envelope<Data> | CallError | undefined

export interface Paged<Row> {
  data: Row[]
  total: number | string
}

export const ok = <Data>(answer: Answer<Data>): answer is Envelope<Data> & { code: 0 } =>
  answer?.code !== undefined && answer.code !== '' && Number(answer.code) === 0

export const messageOf = (answer: Answer<unknown>, otherwise = '加载失败') => answer?.message || otherwise

/** Hands an answer to a paging list: a page of rows with their total, or the rows alone. */
export function rowsOf<Row>(answer: Answer<Paged<Row> | Row[] | null>): Rows<Row> {
  if (!ok(answer)) return { failed: messageOf(answer) }
  const { data } = answer
  if (Array.isArray(data)) return { rows: data }
  if (!Array.isArray(data?.data)) return { rows: [], total: 0 }
  // Where rows come, a total of 0 only says that nobody counted.
  const total = Number(data.total ?? NaN)
  return { rows: data.data, total: total > 0 || (total === 0 && data.data.length === 0) ? total : undefined }
}
