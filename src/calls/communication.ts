import { conversationsFrom, historyFrom, phrasesFrom, type ChatTarget } from '@/model/chat'
import { isRecord } from '@/utils/record'
import { get, post, put, read, readAnyway, remove } from '@/utils/call'

export const conversations = () =>
  read((sent) => conversationsFrom(isRecord(sent) ? sent.list : []), get('communication/getChatList'))

export const chatHistory = (query: ChatTarget & { page: number; limit: number }) =>
  readAnyway(historyFrom, get('communication/getChatRecode', query))

export const commonWords = () => readAnyway(phrasesFrom, get('communication/getCommonWordsList'))

const nameOf = ({ contacts_id, contacts_type }: ChatTarget) => ({
  contactsID: contacts_id,
  contactsType: contacts_type,
})

export const pinConversation = (partner: ChatTarget, pinned: boolean) =>
  put(
    'communication/chatListSetTop',
    { contactID: partner.contacts_id, contactType: partner.contacts_type, setTop: pinned ? 1 : 0 },
    { query: nameOf(partner), quiet: true },
  )

export const removeConversation = (partner: ChatTarget) =>
  remove('communication/delChatList', nameOf(partner), { quiet: true })

export const readAllConversations = () => post('communication/cleanUnread')
export const follow = ({ contacts_id, contacts_type }: ChatTarget) =>
  post('communication/addFriends', { contacts_id, contacts_type })
export const startChat = (partner: ChatTarget) => post('communication/initInfo', partner)

/** Lets the server forget this phone's chat connection. */
export const closeChatLine = () => post('communication/deleteFd', undefined, { endsSession: true })
