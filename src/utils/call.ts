import { listFrom } from '@/model/rows'
import type { Answer, Failed } from '@/runtime/answer'
import type { Rows } from '@/runtime/ui'
import { adapter } from './adapter'
import { isDone, wordsOf, type Reply } from './envelope'
import type { Call } from './http'
import { isRecord } from './record'
import { request, type RequestOptions } from './request'
import { queryString } from './url/codec'

const NOTHING_CAME = '加载失败'

/** Brings what the server sent into the one form that the app works with. */
export type Reader<Of> = (sent: unknown) => Of

/** What a list is asked: its page, and whatever its filter or search narrows it by. */
export type Query = { page?: number; limit?: number } & Record<string, unknown>

/** What only some calls need. */
export interface How extends Pick<RequestOptions, 'noNeedToken' | 'countsTwice' | 'endsSession'> {
  query?: object
  /** For what the phone draws natively: shows nothing by itself and ends no session. */
  quiet?: boolean
  /** The code that says it is done, where that is not 0. */
  success?: number
}

function ask<Data>(
  method: Call['method'],
  path: string,
  data: unknown,
  { query, quiet, noNeedToken, countsTwice, endsSession }: How = {},
): Promise<Reply<Data>> {
  const parameters = queryString(query)
  const url = `/apishop/${path}${parameters && (path.includes('?') ? '&' : '?')}${parameters}`
  const options = { url, method, data, noNeedToken, countsTwice, endsSession }
  return quiet ? adapter<Data>(options).then((answer) => answer.data) : request<Data>(options)
}

/** Nothing comes back when the user is told that he is signed out: there is no more to say. */
function failureOf(reply: Reply<unknown>, otherwise = ''): Failed {
  if (!reply) return { failed: '', told: true }
  const { lost, told } = reply
  return { failed: wordsOf(reply) || otherwise, ...(lost && { lost }), ...(told && { told }) }
}

function answerOf<Data>(reply: Reply<Data>, { success, endsSession }: How = {}, otherwise = ''): Answer<Data> {
  // What ends a session is done where there is none any more.
  const isOver = endsSession && reply?.code === 401
  if (!reply || !(isOver || isDone(reply, success))) return failureOf(reply, otherwise)
  return { data: reply.data as Data, words: wordsOf(reply) }
}

const call = async <Data>(method: Call['method'], path: string, data: unknown, how?: How): Promise<Answer<Data>> =>
  answerOf(await ask<Data>(method, path, data, how), how, method === 'GET' ? NOTHING_CAME : '')

/** The plain ways to the back end, for `src/calls` alone: paths stand below /apishop/. */
export const get = <Data>(path: string, query?: object, how?: How) =>
  call<Data>('GET', path, undefined, { ...how, query })

/** Makes, sends, pays or passes on something, each time anew. */
export const post = <Data>(path: string, data?: object, how?: How) => call<Data>('POST', path, data, how)

/** A POST that only says how something is to be: twice it does no harm. */
export const set = <Data>(path: string, data?: object, how?: How) =>
  post<Data>(path, data, { ...how, countsTwice: false })

export const put = <Data>(path: string, data?: object, how?: How) => call<Data>('PUT', path, data, how)

/** What went out without an answer. */
const unsure = new Set<string>()

/** What got no answer, and is refused as done `already` when the very same is tried again, is done. */
async function once(already: RegExp, method: Call['method'], path: string, data?: object, how?: How) {
  const what = JSON.stringify([method, path, data, how?.query])
  const answer = await call(method, path, data, how)
  if ('failed' in answer && answer.lost) unsure.add(what)
  else if (unsure.delete(what) && 'failed' in answer && already.test(answer.failed)) return { data: '' }
  return answer
}

export const putOnce = (already: RegExp, path: string, data: object): Promise<Answer<unknown>> =>
  once(already, 'PUT', path, data)

const GONE = /不存在|已被?删除/
export const remove = (path: string, query?: object, how?: How): Promise<Answer<unknown>> =>
  once(GONE, 'DELETE', path, undefined, { ...how, query })

export const getQuietly = <Data>(path: string, query?: object) => get<Data>(path, query, { quiet: true })

/**
 * For calls whose refusals lead on, too: `outcomes` names their codes, and what came with the answer is there whatever
 * the code.
 */
const callFor =
  (method: Call['method']) =>
  async <Name extends string>(
    outcomes: Readonly<Record<number, Name>>,
    path: string,
    data?: object,
    how?: How,
  ): Promise<Answer<unknown> & { outcome?: Name; sent: unknown }> => {
    const reply = await ask(method, path, data, how)
    return { ...answerOf(reply, how), outcome: outcomes[Number(reply?.code)], sent: reply?.data }
  }
export const getFor = callFor('GET')
export const postFor = callFor('POST')

/** For calls whose data alone, a 1, says that they are done. */
export async function postForOne(path: string, data: object, how?: How): Promise<Answer<unknown>> {
  const { sent, ...answer } = await postFor({}, path, data, how)
  if (Number(sent) === 1) return { data: sent }
  return 'failed' in answer ? answer : { failed: answer.words ?? '' }
}

/** What an upload answers, which goes past the clients. Throws at what the server never wrote. */
export function answerIn<Data>(text: string): Answer<Data> {
  const sent: Reply<Data> = JSON.parse(text)
  return answerOf(sent)
}

/** The data of an answer in the app's own form; what failed stays as it came. */
export async function read<Of>(reader: Reader<Of>, coming: Promise<Answer<unknown>>): Promise<Answer<Of>> {
  const answer = await coming
  return 'data' in answer ? { ...answer, data: reader(answer.data) } : answer
}

/** What has no field, or an id that is empty, stands for nothing. */
const isOne = (sent: unknown) =>
  isRecord(sent) && Object.keys(sent).length > 0 && (!('id' in sent) || (sent.id ?? '') !== '')

/**
 * One record that stands for somebody or something: an answer that holds none says so. Where more comes along with it,
 * `part` names the record itself.
 */
export async function readOne<Of>(
  reader: Reader<Of>,
  coming: Promise<Answer<unknown>>,
  part?: string,
): Promise<Answer<Of>> {
  const answer = await coming
  if ('failed' in answer) return answer
  const { data } = answer
  const isThere = isOne(part && isRecord(data) ? data[part] : data)
  return isThere ? { ...answer, data: reader(answer.data) } : { failed: '数据不存在或已被删除' }
}

/** For pages that take what an answer carries whatever its code; one that carries nothing has failed. */
export async function readAnyway<Of>(
  reader: Reader<Of | undefined>,
  path: string,
  query?: object,
  how?: How,
): Promise<Answer<Of>> {
  const reply = await ask('GET', path, undefined, { ...how, query })
  const sent = reply?.data ?? undefined
  const data = sent === undefined ? undefined : reader(sent)
  return data === undefined ? failureOf(reply, NOTHING_CAME) : { data, words: wordsOf(reply) }
}

/** A page of rows with their total, or the rows alone. */
function rowsIn(sent: unknown): { data: unknown[]; total?: number } {
  if (Array.isArray(sent)) return { data: sent }
  if (!isRecord(sent) || typeof sent.data !== 'object') return { data: [], total: 0 }
  const data = listFrom(sent.data)
  // Where rows come, a total of 0 only says that nobody counted.
  const total = Number(sent.total ?? NaN)
  return { data, total: total > 0 || (total === 0 && data.length === 0) ? total : undefined }
}

/** The rows of an answer for a paging list, each brought into the app's own form. */
export async function readRows<Row>(reader: Reader<Row>, coming: Promise<Answer<unknown>>): Promise<Rows<Row>> {
  const answer = await coming
  if ('failed' in answer) return answer
  const { data, total } = rowsIn(answer.data)
  // One broken row must not cost the others.
  return { data: data.filter(isOne).map(reader), total, came: data.length }
}

/** `rowsAt(sourceOf, 'resource/list', query)`: what `usePaging` asks for. */
export const rowsAt = <Row>(reader: Reader<Row>, path: string, query?: object, how?: How): Promise<Rows<Row>> =>
  readRows(reader, get(path, query, how))

/** For a list that comes whole, in one answer. */
export async function allAt<Row>(reader: Reader<Row>, path: string, query?: object, how?: How): Promise<Rows<Row>> {
  const sent = await rowsAt(reader, path, query, how)
  return 'failed' in sent ? sent : { ...sent, total: sent.data.length }
}
