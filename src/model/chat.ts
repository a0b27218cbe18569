import { entitiesToUtf16 } from '@/utils/emoji'
import { fromJson, isRecord } from '@/utils/record'
import { recordLike, rowsLike } from './rows'

/** A chat partner. Ids are unique only within a type. */
export interface ChatTarget {
  contacts_id: number | string
  /** 0 user of the customers' app, 1 store, 2 staff account, 99 system notices. */
  contacts_type: number | string
}

export const STORE = 1
export const STAFF = 2
export const NOTICES = 99

export const nobody: ChatTarget = { contacts_id: '', contacts_type: '' }

/** Chat partner for an offer: the employee who made it, otherwise the store. */
export const offererOf = (staffID: number, shopID: number): ChatTarget =>
  staffID ? { contacts_id: staffID, contacts_type: STAFF } : { contacts_id: shopID, contacts_type: STORE }

/** Compares a partner with the sender of a message or receipt. Some receipts omit the type. */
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
  /** Type of notices in a row of system notices. */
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
  /**
   * text, image, audio, loc, txt_img_msg, comment, service, and the replies to the last two. Others are shown as text.
   */
  msg_type: 'text',
  content: '',
  is_read: 0,
  is_withdraw: 0,
  has_action: 0,
  action_feedback: '',
  create_time: 0,
}

/** Additional data: a picture's URL, a location, a card … */
export type MessageExtra = Record<string, unknown> | unknown[]

export type ChatMessage = typeof blankMessage & {
  /** Unique, unlike the `id` of messages created on this phone, which is a timestamp. */
  key: string
  ext: MessageExtra
  /** Sending failed; it can be resent. */
  send_fail?: boolean
  /** Local path of the picture or sound. */
  file?: string
  /** The file is being uploaded; the message is sent afterwards. */
  isUploading?: boolean
  /** Sent, but not confirmed by the server yet. */
  isUnsure?: boolean
  /** The server's id of a message from this phone, once it is confirmed. */
  arrivedAs?: string
  /** The server's newest message id when this message was created. On the server, it must have a higher id. */
  after?: number
  /** Ids of similar messages on the server that belong to other messages of this phone. */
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

/** A page of a chat's history, newest first, with both participants. */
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

/** Data for a chat's settings. */
export type ChatInfo = typeof blankInfo

export const chatInfoFrom = (sent: unknown): ChatInfo => recordLike(blankInfo, sent)

/** Label of a partner; none for colleagues. */
export function partnerLabel({ contacts_type, is_resource, is_agent }: ChatInfo): string | undefined {
  if (contacts_type === 1) return is_resource ? '资源' : '商家'
  if (contacts_type === 0) return is_agent ? '合伙人' : '客户'
}

const blankPhrase = { id: 0, content: '', type: 0 }

/** A saved phrase for chats. */
export type CommonWord = typeof blankPhrase

/** Only own phrases can be edited; others belong to the platform. */
export const isOwnPhrase = ({ type }: CommonWord) => type === 2

export const phrasesFrom = (sent: unknown): CommonWord[] => rowsLike(blankPhrase, sent)

/** Tolerated difference in seconds between the clocks of phone and server, for messages without ids to compare. */
const CLOCKS_DIFFER = 120

/** Servers may encode "&" as an entity, even repeatedly. */
const plain = (text: string) => entitiesToUtf16(text.replace(/&(?:amp;)+/g, '&'))
/** The server may add fields to `ext`. */
const carries = (theirs: MessageExtra, ours: MessageExtra) => {
  const held = new Map(Object.entries(theirs))
  return Object.entries(ours).every(([name, value]) => JSON.stringify(held.get(name)) === JSON.stringify(value))
}

/** Whether a message on the server may be this one of ours. They share no id, so their contents are compared. */
export const isSameMessage = (ours: ChatMessage, theirs: ChatMessage) =>
  ours.receiver_id === theirs.receiver_id &&
  ours.receiver_type === theirs.receiver_type &&
  ours.msg_type === theirs.msg_type &&
  plain(ours.content) === plain(theirs.content) &&
  !(theirs.id && ours.others?.includes(theirs.id)) &&
  carries(theirs.ext, ours.ext) &&
  (ours.after && theirs.id ? theirs.id > ours.after : theirs.create_time >= ours.create_time - CLOCKS_DIFFER)

let made = 0

/** A message sent or received now. */
export function newMessage(fields: Partial<ChatMessage>): ChatMessage {
  const now = Math.floor(Date.now() / 1000)
  return { ...blankMessage, ext: {}, ...fields, id: now, create_time: now, key: fields.key || `phone-${++made}` }
}

/** Unsent messages from storage, with new keys. */
export const unsentFrom = (kept: unknown): ChatMessage[] =>
  rowsLike({ ...blankMessage, ext: undefined, isUnsure: false, after: 0, others: [0] }, kept).map((message) => ({
    ...message,
    ext: extraFrom(message.ext),
    key: `phone-${++made}`,
    send_fail: true,
  }))

/** Texts for types without readable content. */
const placeholders = new Map(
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

/** A message received while its chat is open. */
export function incomingMessage(sent: Record<string, unknown>): ChatMessage {
  const { sender_id, sender_type, receiver_id, receiver_type, msg_type, content } = recordLike(blankMessage, sent)
  return newMessage({
    // The history will contain it under this id.
    key: sent.id ? String(sent.id) : '',
    sender_id,
    sender_type,
    receiver_id,
    receiver_type,
    msg_type,
    content: placeholders.get(msg_type) ?? content,
    ext: extraFrom(sent.ext),
  })
}
