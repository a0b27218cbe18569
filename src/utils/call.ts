import { listFrom } from '@/model/rows'
import type { Answer, Failed } from '@/runtime/answer'
import type { Rows } from '@/runtime/ui'
import { adapter } from './adapter'
import { isDone, messageOf, type Reply } from './envelope'
import type { Call } from './http'
import { isRecord } from './record'
import { request, type RequestOptions } from './request'
import { queryString } from './url/codec'

const NOTHING_CAME = '加载失败'

/** Converts data from the server into the app's own format. */
export type Reader<Of> = (sent: unknown) => Of

/** Parameters of a list: the page, and any filter or search. */
export type Query = { page?: number; limit?: number } & Record<string, unknown>

/** Options that only some calls need. */
export interface CallOptions extends Pick<RequestOptions, 'noNeedToken' | 'unsafeToRepeat' | 'endsSession'> {
  query?: object
  /** Shows no messages and doesn't end the session; see `adapter`. */
  quiet?: boolean
  /** The code for success; 0 by default. */
  success?: number
}

function ask<Data>(
  method: Call['method'],
  path: string,
  data: unknown,
  { query, quiet, noNeedToken, unsafeToRepeat, endsSession }: CallOptions = {},
): Promise<Reply<Data>> {
  const parameters = queryString(query)
  const url = `/apishop/${path}${parameters && (path.includes('?') ? '&' : '?')}${parameters}`
  const options = { url, method, data, noNeedToken, unsafeToRepeat, endsSession }
  return quiet ? adapter<Data>(options).then((answer) => answer.data) : request<Data>(options)
}

/** Without a reply, the user already knows that they are signed out: there is nothing more to show. */
function failureOf(reply: Reply<unknown>, otherwise = ''): Failed {
  if (!reply) return { failed: '', isShown: true }
  const { unconfirmed, isShown } = reply
  return { failed: messageOf(reply) || otherwise, ...(unconfirmed && { unconfirmed }), ...(isShown && { isShown }) }
}

function answerOf<Data>(reply: Reply<Data>, { success, endsSession }: CallOptions = {}, otherwise = ''): Answer<Data> {
  // Ending a session that is already over counts as success.
  const isOver = endsSession && reply?.code === 401
  if (!reply || !(isOver || isDone(reply, success))) return failureOf(reply, otherwise)
  return { data: reply.data as Data, message: messageOf(reply) }
}

const call = async <Data>(
  method: Call['method'],
  path: string,
  data: unknown,
  options?: CallOptions,
): Promise<Answer<Data>> =>
  answerOf(await ask<Data>(method, path, data, options), options, method === 'GET' ? NOTHING_CAME : '')

/** Basic requests, only for `src/calls`. Paths are relative to /apishop/. */
export const get = <Data>(path: string, query?: object, options?: CallOptions) =>
  call<Data>('GET', path, undefined, { ...options, query })

/** For actions that count each time, such as creating, sending or paying. */
export const post = <Data>(path: string, data?: object, options?: CallOptions) =>
  call<Data>('POST', path, data, options)

/** A POST that only sets a state, so it can be repeated safely. */
export const set = <Data>(path: string, data?: object, options?: CallOptions) =>
  post<Data>(path, data, { ...options, unsafeToRepeat: false })

export const put = <Data>(path: string, data?: object, options?: CallOptions) => call<Data>('PUT', path, data, options)

/** Requests that got no response. */
const unsure = new Set<string>()

/**
 * After a lost response, the same request may be refused because the first one was successful. If the message matches
 * `already`, this counts as success.
 */
async function once(already: RegExp, method: Call['method'], path: string, data?: object, options?: CallOptions) {
  const key = JSON.stringify([method, path, data, options?.query])
  const answer = await call(method, path, data, options)
  if ('failed' in answer && answer.unconfirmed) unsure.add(key)
  else if (unsure.delete(key) && 'failed' in answer && already.test(answer.failed)) return { data: '' }
  return answer
}

export const putOnce = (already: RegExp, path: string, data: object): Promise<Answer<unknown>> =>
  once(already, 'PUT', path, data)

const GONE = /不存在|已被?删除/
export const remove = (path: string, query?: object, options?: CallOptions): Promise<Answer<unknown>> =>
  once(GONE, 'DELETE', path, undefined, { ...options, query })

export const getQuietly = <Data>(path: string, query?: object) => get<Data>(path, query, { quiet: true })

/**
 * For calls with error codes that lead to another step. `outcomes` names the codes. `sent` is the data of the
 * response, whatever its code.
 */
const callFor =
  (method: Call['method']) =>
  async <Name extends string>(
    outcomes: Readonly<Record<number, Name>>,
    path: string,
    data?: object,
    options?: CallOptions,
  ): Promise<Answer<unknown> & { outcome?: Name; sent: unknown }> => {
    const reply = await ask(method, path, data, options)
    return { ...answerOf(reply, options), outcome: outcomes[Number(reply?.code)], sent: reply?.data }
  }
export const getFor = callFor('GET')
export const postFor = callFor('POST')

/** For calls where only a 1 as data means success. */
export async function postForOne(path: string, data: object, options?: CallOptions): Promise<Answer<unknown>> {
  const { sent, ...answer } = await postFor({}, path, data, options)
  if (Number(sent) === 1) return { data: sent }
  return 'failed' in answer ? answer : { failed: answer.message ?? '' }
}

/** Reads the response of an upload, which doesn't use the HTTP client. Throws if it isn't from the server. */
export function answerIn<Data>(text: string): Answer<Data> {
  const sent: Reply<Data> = JSON.parse(text)
  return answerOf(sent)
}

/** Converts the data of an answer. Errors are returned unchanged. */
export async function read<Of>(reader: Reader<Of>, response: Promise<Answer<unknown>>): Promise<Answer<Of>> {
  const answer = await response
  return 'data' in answer ? { ...answer, data: reader(answer.data) } : answer
}

/** An object without fields, or with an empty id, means that there is no record. */
const isOne = (sent: unknown) =>
  isRecord(sent) && Object.keys(sent).length > 0 && (!('id' in sent) || (sent.id ?? '') !== '')

/**
 * Converts a single record, or returns an error if there is none. If the data contains more than the record, `part`
 * is the record's field.
 */
export async function readOne<Of>(
  reader: Reader<Of>,
  response: Promise<Answer<unknown>>,
  part?: string,
): Promise<Answer<Of>> {
  const answer = await response
  if ('failed' in answer) return answer
  const { data } = answer
  const isThere = isOne(part && isRecord(data) ? data[part] : data)
  return isThere ? { ...answer, data: reader(answer.data) } : { failed: '数据不存在或已被删除' }
}

/** For pages that use the data of a response whatever its code. A response without data is an error. */
export async function readAnyCode<Of>(
  reader: Reader<Of | undefined>,
  path: string,
  query?: object,
  options?: CallOptions,
): Promise<Answer<Of>> {
  const reply = await ask('GET', path, undefined, { ...options, query })
  const sent = reply?.data ?? undefined
  const data = sent === undefined ? undefined : reader(sent)
  return data === undefined ? failureOf(reply, NOTHING_CAME) : { data, message: messageOf(reply) }
}

/** Accepts a page of rows with their total, or only the rows. */
function rowsIn(sent: unknown): { data: unknown[]; total?: number } {
  if (Array.isArray(sent)) return { data: sent }
  if (!isRecord(sent) || typeof sent.data !== 'object') return { data: [], total: 0 }
  const data = listFrom(sent.data)
  // If there are rows, a total of 0 only means that it is unknown.
  const total = Number(sent.total ?? NaN)
  return { data, total: total > 0 || (total === 0 && data.length === 0) ? total : undefined }
}

/** Converts the rows of an answer for a paging list. */
export async function readRows<Row>(reader: Reader<Row>, response: Promise<Answer<unknown>>): Promise<Rows<Row>> {
  const answer = await response
  if ('failed' in answer) return answer
  const { data, total } = rowsIn(answer.data)
  // One invalid row must not affect the others.
  return { data: data.filter(isOne).map(reader), total, received: data.length }
}

/**
 * Loads rows for `usePaging`.
 *
 * @example
 * rowsAt(sourceOf, 'resource/list', query)
 */
export const rowsAt = <Row>(
  reader: Reader<Row>,
  path: string,
  query?: object,
  options?: CallOptions,
): Promise<Rows<Row>> => readRows(reader, get(path, query, options))

/** For lists that are sent as a whole. */
export async function allAt<Row>(
  reader: Reader<Row>,
  path: string,
  query?: object,
  options?: CallOptions,
): Promise<Rows<Row>> {
  const sent = await rowsAt(reader, path, query, options)
  return 'failed' in sent ? sent : { ...sent, total: sent.data.length }
}
