import type { ChatTarget } from './chat'

/** Requests that a customer may get only a few times a day: for a rating, or to accept this account as adviser. */
export type ContactRequest = 'comment' | 'service'

const enough = (what: string) => `为了保证用户不受信息打扰,请不要重复发起${what}`

/** Text of the request, and the message once the daily limit is reached. */
export const contactRequests: Record<ContactRequest, { content: string; refusal: string }> = {
  comment: { content: '你邀请客户对本次服务进行评价', refusal: enough('评价邀请') },
  service: { content: '已申请成为TA的专属顾问，等待对方同意中~', refusal: enough('成为顾问') },
}

/** Daily limit by customer and type of request. */
export const MAX_DAILY_REQUESTS = 3

/** Requests sent to a contact on one day; times in Unix seconds. */
export interface ContactRequestCount {
  contacts_id: ChatTarget['contacts_id']
  comment_time?: number
  comment_count?: number
  server_time?: number
  server_count?: number
}

const fields = {
  comment: { time: 'comment_time', count: 'comment_count' },
  service: { time: 'server_time', count: 'server_count' },
} as const

const isToday = (seconds: number) => new Date(seconds * 1000).toDateString() === new Date().toDateString()

export function requestsToday(all: ContactRequestCount[], id: ChatTarget['contacts_id'], what: ContactRequest): number {
  const contact = all.find(({ contacts_id }) => contacts_id === id)
  const { time, count } = fields[what]
  return contact && isToday(contact[time] ?? 0) ? (contact[count] ?? 0) : 0
}

export function countRequest(
  all: ContactRequestCount[],
  id: ChatTarget['contacts_id'],
  what: ContactRequest,
): ContactRequestCount[] {
  const { time, count } = fields[what]
  const known = all.find(({ contacts_id }) => contacts_id === id) ?? { contacts_id: id }
  const counted = { ...known, [time]: Math.floor(Date.now() / 1000), [count]: requestsToday(all, id, what) + 1 }
  return [...all.filter((contact) => contact !== known), counted]
}
