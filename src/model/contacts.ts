import { fromJson, isRecord } from '@/utils/record'
import { recordLike, rowsLike } from './rows'

const blankEntry = { id: 0, contacts_id: 0, contacts_type: 0, contacts_name: '', contacts_head_image: '' }

/** A contact in the address book. `contacts_id` and `contacts_type` identify the chat. */
type AddressEntry = typeof blankEntry

const kinds: Record<string, string> = { agent: '合伙人', dealer: '门店', resource: '资源', user: '用户' }

interface AddressSection {
  key: string
  label: string
  contacts: AddressEntry[]
}

/** Sections in the server's order. */
export const addressBookFrom = (sent: unknown): AddressSection[] =>
  Object.entries(isRecord(sent) && isRecord(sent.list) ? sent.list : {}).map(([key, contacts]) => ({
    key,
    label: Object.hasOwn(kinds, key) ? (kinds[key] ?? '') : '',
    contacts: rowsLike(blankEntry, contacts),
  }))

const blankNotice = { createtime: 0, title: '', context: '', pushParam: '' }

export type Notice = typeof blankNotice

export const noticeOf = (sent: unknown): Notice => recordLike(blankNotice, sent)

/** The app's page that a notice links to. */
export function targetOf({ pushParam }: Notice): string {
  const given = fromJson(pushParam)
  return isRecord(given) && typeof given.location === 'string' ? given.location : ''
}
