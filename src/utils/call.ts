import type { Rows } from '@/runtime/ui'
import { adapter } from './adapter'
import { messageOf, ok, rowsOf, type Answer, type Paged } from './answer'
import type { Call } from './http'
import { isRecord } from './record'
import { request, type RequestOptions } from './request'
import { queryString } from './url/codec'

/** Brings what the server sent into the one form that the app works with. */
export type Reader<Of> = (sent: unknown) => Of

/** What only some calls need. */
export interface How extends Pick<RequestOptions, 'noNeedToken' | 'endsSession'> {
  query?: object
  /** For what the phone draws natively: shows nothing by itself and ends no session. */
  quiet?: boolean
}

function call<Data>(
  method: Call['method'],
  path: string,
  data: unknown,
  { query, quiet, ...how }: How = {},
): Promise<Answer<Data>> {
  const parameters = queryString(query)
  const url = `/apishop/${path}${parameters && (path.includes('?') ? '&' : '?')}${parameters}`
  const options = { url, method, data, ...how }
  return quiet ? adapter<Data>(options).then((answer) => answer.data) : request<Data>(options)
}

/** The plain ways to the back end, for `src/calls` alone: paths stand below /apishop/. */
export const get = <Data>(path: string, query?: object, how?: How) =>
  call<Data>('GET', path, undefined, { ...how, query })

export const post = <Data>(path: string, data?: object, how?: How) => call<Data>('POST', path, data, how)

export const put = <Data>(path: string, data?: object, how?: How) => call<Data>('PUT', path, data, how)

export const remove = <Data>(path: string, query?: object, how?: How) =>
  call<Data>('DELETE', path, undefined, { ...how, query })

export const getQuietly = <Data>(path: string, query?: object) => get<Data>(path, query, { quiet: true })

/** The data of an answer in the app's own form; what failed stays as it came. */
export async function read<Of>(reader: Reader<Of>, coming: Promise<Answer<unknown>>): Promise<Answer<Of>> {
  const answer = await coming
  return ok(answer) ? { ...answer, data: reader(answer.data) } : (answer as Answer<never>)
}

/** For pages that take what an answer carries whatever its code, and keep what they have when it carries nothing. */
export async function readAnyway<Of>(reader: Reader<Of>, coming: Promise<Answer<unknown>>): Promise<Of | undefined> {
  const data = (await coming)?.data
  return data === undefined || data === null ? undefined : reader(data)
}

/** One broken row must not cost the others: what is no record, or has no id where rows have one, is left out. */
const isRow = (sent: unknown) =>
  isRecord(sent) && Object.keys(sent).length > 0 && (!('id' in sent) || (sent.id ?? '') !== '')

/** The rows of an answer for a paging list, each brought into the app's own form. */
export async function readRows<Row>(reader: Reader<Row>, coming: Promise<Answer<unknown>>): Promise<Rows<Row>> {
  const answer = await coming
  if (!ok(answer)) return { failed: messageOf(answer) }
  const sent = rowsOf(answer as Answer<Paged<unknown> | unknown[] | null>)
  return 'failed' in sent ? sent : { ...sent, rows: sent.rows.filter(isRow).map(reader), came: sent.rows.length }
}

/** `rowsAt(sourceOf, 'resource/list', query)`: what `usePaging` asks for. */
export const rowsAt = <Row>(reader: Reader<Row>, path: string, query?: object, how?: How): Promise<Rows<Row>> =>
  readRows(reader, get(path, query, how))

/** For a list that comes whole, in one answer. */
export async function allAt<Row>(reader: Reader<Row>, path: string, query?: object): Promise<Rows<Row>> {
  const sent = await rowsAt(reader, path, query)
  return 'failed' in sent ? sent : { ...sent, total: sent.rows.length }
}
