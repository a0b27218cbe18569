import type { Failed } from '@/runtime/answer'
import { isRecord } from './record'

/**
 * Response of the back end. Code 0 means success. Codes can be texts, and some calls use other fields for the
 * message. Only the HTTP clients and `call` use it: all other code gets an `Answer`.
 */
export interface Envelope<Data> {
  code?: number | string
  data: Data
  message: string
  msg?: string
  errorMessage?: string
}

/** Error of a call without a valid response. */
export interface CallError {
  /** -1 for `adapter`, whose callers expect a code; 401 for calls that end the session, which is already over. */
  code?: -1 | 401
  data?: undefined
  message: string
  unconfirmed?: Failed['unconfirmed']
  /** The message has already been shown. */
  isShown?: boolean
}

/** Undefined if the user is already signed out when the session is refused. */
export type Reply<Data> = (Envelope<Data> & { unconfirmed?: undefined; isShown?: undefined }) | CallError | undefined

export const isDone = (reply: Reply<unknown>, success = 0) =>
  reply?.code !== undefined && reply.code !== '' && Number(reply.code) === success

export const messageOf = (sent: unknown): string => {
  const { msg, message, errorMessage } = isRecord(sent) ? sent : {}
  return String(msg || message || errorMessage || '')
}
