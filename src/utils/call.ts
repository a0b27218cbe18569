import type { Rows } from '@/runtime/ui'
import { adapter } from './adapter'
import { messageOf, ok, rowsOf, type Answer, type Paged } from './answer'
import { isRecord } from './record'
import { request } from './request'
import { queryString } from './url/codec'

/** Brings what the server sent into the one form that the app works with. */
export type Reader<Of> = (sent: unknown) => Of

const addressOf = (path: string, query?: object) => {
  const parameters = queryString(query)
  return `/apishop/${path}${parameters && (path.includes('?') ? '&' : '?')}${parameters}`
}

/** The plain ways to the back end, for `src/calls` alone: paths stand below /apishop/. */
export const get = <Data>(path: string, query?: object) => request<Data>({ url: addressOf(path, query), method: 'GET' })

export const post = <Data>(path: string, data?: object, query?: object) =>
  request<Data>({ url: addressOf(path, query), method: 'POST', data })

export const put = <Data>(path: string, data?: object, query?: object) =>
  request<Data>({ url: addressOf(path, query), method: 'PUT', data })

export const remove = <Data>(path: string, query?: object, data?: object) =>
  request<Data>({ url: addressOf(path, query), method: 'DELETE', data })

/** For what the phone draws natively: shows nothing by itself and ends no session. */
export const getQuietly = async <Data>(path: string, query?: object): Promise<Answer<Data>> =>
  (await adapter<Data>({ url: addressOf(path, query), method: 'GET' })).data

/** The data of an answer in the app's own form; what failed stays as it came. */
export async function read<Of>(reader: Reader<Of>, coming: Promise<Answer<unknown>>): Promise<Answer<Of>> {
  const answer = await coming
  return ok(answer) ? { ...answer, data: reader(answer.data) } : (answer as Answer<never>)
}

/** One broken row must not cost the others: what is no record, or has no id where rows have one, is left out. */
const isRow = (sent: unknown) => isRecord(sent) && (!('id' in sent) || (sent.id ?? '') !== '')

/** The rows of an answer for a paging list, each brought into the app's own form. */
export async function readRows<Row>(reader: Reader<Row>, coming: Promise<Answer<unknown>>): Promise<Rows<Row>> {
  const answer = await coming
  if (!ok(answer)) return { failed: messageOf(answer) }
  const sent = rowsOf(answer as Answer<Paged<unknown> | unknown[] | null>)
  return 'failed' in sent ? sent : { ...sent, rows: sent.rows.filter(isRow).map(reader) }
}

/** `rowsAt(sourceOf, 'resource/list', query)`: what `usePaging` asks for. */
export const rowsAt = <Row>(reader: Reader<Row>, path: string, query?: object): Promise<Rows<Row>> =>
  readRows(reader, get(path, query))

/** For a list that comes whole, in one answer. */
export async function allAt<Row>(reader: Reader<Row>, path: string, query?: object): Promise<Rows<Row>> {
  const sent = await rowsAt(reader, path, query)
  return 'failed' in sent ? sent : { ...sent, total: sent.rows.length }
}
