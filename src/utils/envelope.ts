import type { Failed } from '@/runtime/answer'
import { isRecord } from './record'

/**
 * What the back end answers: code 0 is success. Codes may come as text, and some calls write their words under other
 * names. Only the HTTP clients and `call` know it; everybody else gets an `Answer`.
 */
export interface Envelope<Data> {
  code?: number | string
  data: Data
  message: string
  msg?: string
  errorMessage?: string
}

/** A call that brought no envelope: the reason in words. */
export interface CallError {
  /** -1 for native pages, which look for a code; 401 for calls that end the session, which then is over already. */
  code?: -1 | 401
  data?: undefined
  message: string
  lost?: Failed['lost']
  /** The user has read the reason. */
  told?: boolean
}

/** Nothing at all comes back when a signed-out app is told that it is signed out. */
export type Reply<Data> = (Envelope<Data> & { lost?: undefined; told?: undefined }) | CallError | undefined

export const isDone = (reply: Reply<unknown>, success = 0) =>
  reply?.code !== undefined && reply.code !== '' && Number(reply.code) === success

export const wordsOf = (sent: unknown): string => {
  const { msg, message, errorMessage } = isRecord(sent) ? sent : {}
  return String(msg || message || errorMessage || '')
}
