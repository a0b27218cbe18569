import { fromJson, isRecord } from '@/utils/record'
import { recordLike, rowsLike } from './rows'

export const recipientKinds: Record<string, string> = {
  customer: '客户',
  agent: '合伙人',
  peer: '同行',
  colleague: '同事',
}

const blankMessage = {
  id: 0,
  content: '',
  create_time: 0,
  detail: [{ name: '', head_image: '' }],
  img_collection: [''],
}

export type MassMessage = ReturnType<typeof massMessageOf>

export function massMessageOf(sent: unknown) {
  const message = recordLike(blankMessage, sent)
  return { ...message, receivers: message.detail.map(({ name }) => name).join('、') }
}

/** `contacts_type` is sent back unchanged. */
const blankContact = { id: 0, name: '', head_image: '', contacts_type: null as unknown }

export interface Recipient {
  uid: number
  name: string
  type: string
  head_image: string
  contacts_type: unknown
}

/** Ids are unique only within a type. */
export const keyOf = ({ type, uid }: Recipient) => `${type} ${uid}`

interface RecipientGroup {
  kind: string
  people: Recipient[]
}

export const recipientsFrom = (sent: unknown): RecipientGroup[] =>
  Object.entries(isRecord(sent) ? sent : {}).map(([kind, contacts]) => ({
    kind,
    people: rowsLike(blankContact, contacts).map(({ id, name, head_image, contacts_type }) => ({
      uid: id,
      name,
      type: kind,
      head_image,
      contacts_type,
    })),
  }))

/** Recipients from a page parameter. */
export const recipientsIn = (text?: string): Recipient[] =>
  rowsLike({ uid: 0, name: '', type: '', head_image: '', contacts_type: null as unknown }, fromJson(text))

export const byNumber = (people: Recipient[]) => [...people].sort((a, b) => a.uid - b.uid)

/** A saved text with pictures. */
const blankMaterial = { id: 0, content: '', gallery: [{ img_path: '' }] }

export type Material = typeof blankMaterial

export const materialOf = (sent: unknown): Material => recordLike(blankMaterial, sent)

/** Successful deletions return an empty value. */
export const isGone = (data: unknown) => data === 0 || data === '' || (Array.isArray(data) && data.length === 0)

const shades =
  'D2CAB7 B7B3C9 D1BEBB B7C4CF CED1AF C1D3B7 B4C7C9 A8B3D1 CDB7CE ADC59E CCC29D B1ABD7 CFA599 B6CBD9 CED3A3 B5D6A3 B2D8DC B2BDDC DAB8D2'
    .split(' ')
    .map((shade) => `#${shade}`)

/** Background of an avatar without a picture. */
export const anyShade = () => shades[Math.floor(Math.random() * shades.length)]

declare module '@/runtime/bus' {
  interface BusEvents {
    customerContactsParams: Recipient[]
    selectedFodder: Material
    refreshGroupMsgList: undefined
    refreshFodderList: undefined
  }
}
