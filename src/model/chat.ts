import { entitiesToUtf16 } from '@/utils/emoji'
import { fromJson, isRecord } from '@/utils/record'
import { recordLike, rowsLike } from './rows'

/** Partners are told apart by their id within their kind. */
export interface ChatTarget {
  contacts_id: number | string
  /** 0 somebody on the customers' side, 1 a store, 2 a staff account, 99 system notices. */
  contacts_type: number | string
}

export const STORE = 1
export const STAFF = 2
export const NOTICES = 99

export const nobody: ChatTarget = { contacts_id: '', contacts_type: '' }

/** Who answers for an offer: the member of staff who made it, else the store itself. */
export const offererOf = (staffID: number, shopID: number): ChatTarget =>
  staffID ? { contacts_id: staffID, contacts_type: STAFF } : { contacts_id: shopID, contacts_type: STORE }

/** Compares a partner with the sender that a message or receipt names; some receipts leave out the kind. */
export const isContact = ({ contacts_id, contacts_type }: ChatTarget, id: unknown, kind?: unknown) =>
  String(contacts_id) === String(id) && (kind === undefined || String(contacts_type) === String(kind))

const blankConversation = {
  id: 0,
  contacts_id: 0,
  contacts_type: 0,
  contacts_name: '',
  contacts_head_image: '',
  /** The last message. */
  content: '',
  last_send_time: 0,
  /** 0 unless the conversation is pinned. */
  set_top: 0,
  unread_num: 0,
  /** 2 where it can be pinned and removed. */
  type: 0,
}

export type Conversation = typeof blankConversation & {
  /** Which notices a row of system notices gathers. */
  contacts_notice_type?: number | string | null
}

export const conversationsFrom = (sent: unknown): Conversation[] => rowsLike(blankConversation, sent)

export const blankPerson = { id: 0, username: '', avatar: '', phone: '' }

const blankMessage = {
  id: 0,
  sender_id: 0,
  sender_type: 0,
  receiver_id: 0,
  receiver_type: 0,
  /** text, image, audio, loc, txt_img_msg, comment, service and what answers them; others read as text. */
  msg_type: 'text',
  content: '',
  is_read: 0,
  is_withdraw: 0,
  has_action: 0,
  action_feedback: '',
  create_time: 0,
}

/** What a message carries beside its words: a picture's address, a place, a card … */
export type MessageExtra = Record<string, unknown> | unknown[]

export type ChatMessage = typeof blankMessage & {
  /** Tells messages apart: the `id` of one that was made on this phone is only its second. */
  key: string
  ext: MessageExtra
  /** It did not reach the server and can be sent again. */
  send_fail?: boolean
  /** Local path of the picture or sound that it was made with. */
  file?: string
  /** The file is on its way; the message follows. */
  isUploading?: boolean
  /** It went out and has not come back from the server yet. */
  isUnsure?: boolean
  /** The server's id of a message that was made on this phone, once it has come back. */
  arrivedAs?: string
  /** The newest message that the server had when this one was made here: it can't stand there under an older id. */
  after?: number
  /** Messages like it that the server has, and that are others of ours. */
  others?: number[]
}

function extraFrom(sent: unknown): MessageExtra {
  if (typeof sent === 'string') return extraFrom(fromJson(sent))
  return isRecord(sent) || Array.isArray(sent) ? sent : {}
}

export const messagesFrom = (sent: unknown): ChatMessage[] =>
  rowsLike({ ...blankMessage, ext: undefined }, sent).map((message) => ({
    ...message,
    key: String(message.id),
    ext: extraFrom(message.ext),
  }))

/** One page of a chat, newest first, with who takes part in it. */
export function historyFrom(sent: unknown) {
  const { info, list } = isRecord(sent) ? sent : {}
  if (!isRecord(info) || !isRecord(list)) return undefined
  return {
    partner: recordLike(blankPerson, info.contact),
    self: recordLike(blankPerson, info.current),
    consultant: info.consultant === undefined ? undefined : Number(info.consultant),
    messages: messagesFrom(list.data),
  }
}

const blankInfo = {
  id: 0,
  avatar: '',
  username: '',
  contacts_type: 0,
  is_resource: 0,
  is_agent: 0,
  set_top: 0,
  set_shield: 0,
}

/** What the settings of one chat show. */
export type ChatInfo = typeof blankInfo

export const chatInfoFrom = (sent: unknown): ChatInfo => recordLike(blankInfo, sent)

/** What a partner is to a dealer; colleagues carry no mark. */
export function markOf({ contacts_type, is_resource, is_agent }: ChatInfo): string | undefined {
  if (contacts_type === 1) return is_resource ? '资源' : '商家'
  if (contacts_type === 0) return is_agent ? '合伙人' : '客户'
}

const blankPhrase = { id: 0, content: '', type: 0 }

/** A phrase that an account keeps for its chats. */
export type CommonWord = typeof blankPhrase

/** Only these can be changed; the others are given to everybody. */
export const isOwnPhrase = ({ type }: CommonWord) => type === 2

export const phrasesFrom = (sent: unknown): CommonWord[] => rowsLike(blankPhrase, sent)

/** The phone's clock and the server's may differ by so many seconds: they count where there are no ids to compare. */
const CLOCKS_DIFFER = 120

/** A server may have written "&" as an entity, once or more often. */
const plain = (text: string) => entitiesToUtf16(text.replace(/&(?:amp;)+/g, '&'))
/** It may add something of its own to what a message carries. */
const carries = (theirs: MessageExtra, ours: MessageExtra) => {
  const held = new Map(Object.entries(theirs))
  return Object.entries(ours).every(([name, value]) => JSON.stringify(held.get(name)) === JSON.stringify(value))
}

/** Whether a message that the server holds may be this one of ours; neither knows the other's id. */
export const isSameMessage = (ours: ChatMessage, theirs: ChatMessage) =>
  ours.receiver_id === theirs.receiver_id &&
  ours.receiver_type === theirs.receiver_type &&
  ours.msg_type === theirs.msg_type &&
  plain(ours.content) === plain(theirs.content) &&
  !(theirs.id && ours.others?.includes(theirs.id)) &&
  carries(theirs.ext, ours.ext) &&
  (ours.after && theirs.id ? theirs.id > ours.after : theirs.create_time >= ours.create_time - CLOCKS_DIFFER)

let made = 0

/** A message that this phone sends or hears now. */
export function newMessage(fields: Partial<ChatMessage>): ChatMessage {
  const now = Math.floor(Date.now() / 1000)
  return { ...blankMessage, ext: {}, ...fields, id: now, create_time: now, key: fields.key || `phone-${++made}` }
}

/** Messages that never went out, as the phone has kept them. Their keys are as new as this start. */
export const unsentFrom = (kept: unknown): ChatMessage[] =>
  rowsLike({ ...blankMessage, ext: undefined, isUnsure: false, after: 0, others: [0] }, kept).map((message) => ({
    ...message,
    ext: extraFrom(message.ext),
    key: `phone-${++made}`,
    send_fail: true,
  }))

/** Kinds that say more by what they carry have fixed words. */
const words = new Map(
  Object.entries({
    image: '[图片]',
    audio: '[语音]',
    loc: '[地理位置]',
    txt_img_msg: '[图文信息]',
    comment: '[你邀请客户对本次服务进行评价]',
    service: '[已申请成为TA的专属顾问，等待对方同意中~]',
    comment_finished: '[完成评价]',
    service_refuse: '[对方已拒绝你成为TA的专属顾问，多沟通再试试吧。]',
    service_agree: '[你已经成为TA的专属顾问]',
  }),
)

/** A message as it comes in while its chat is open. */
export function heardMessage(sent: Record<string, unknown>): ChatMessage {
  const { sender_id, sender_type, receiver_id, receiver_type, msg_type, content } = recordLike(blankMessage, sent)
  return newMessage({
    // The history will bring it once more, under this id.
    key: sent.id ? String(sent.id) : '',
    sender_id,
    sender_type,
    receiver_id,
    receiver_type,
    msg_type,
    content: words.get(msg_type) ?? content,
    ext: extraFrom(sent.ext),
  })
}
