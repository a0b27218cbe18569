import { senderQuery, uploadImage } from '@/forms/upload'
import { chatInfoFrom, conversationsFrom, historyFrom, phrasesFrom, type ChatTarget } from '@/model/chat'
import { addressBookFrom } from '@/model/contacts'
import { storage } from '@/runtime/device'
import { get, post, put, read, readAnyCode, remove, set, type CallOptions } from '@/utils/call'
import { isRecord } from '@/utils/record'

export const conversations = (options?: Pick<CallOptions, 'quiet'>) =>
  read(
    (sent) => conversationsFrom(isRecord(sent) ? sent.list : []),
    get('communication/getChatList', undefined, options),
  )

export const chatHistory = (query: ChatTarget & { page: number; limit: number }) =>
  readAnyCode(historyFrom, 'communication/getChatRecode', query)

const storeFile = (url: string, what: string) => (path: string) =>
  uploadImage({ path, name: 'path', url, what, query: senderQuery(), formData: { my_token: storage.text('Jtoken') } })

/** Upload a file for a chat. The message that follows contains its URL. */
export const storePicture = storeFile('apishop/communication/upload', '图片')
export const storeSound = storeFile('apishop/communication/uploadVoice', '语音')

export const commonWords = () => read(phrasesFrom, get('communication/getCommonWordsList'))
export const addCommonWord = (content: string) => post('communication/addCommonWord', { content })
export const editCommonWord = (word_id: number | string, content: string) =>
  put('communication/editCommonWord', { word_id, content })
export const delCommonWord = (word_id: number) => remove('communication/delCommonWord', { word_id })

/** The partner's details, and the chat's settings. */
export const chatInfo = ({ contacts_id, contacts_type }: ChatTarget) =>
  read(chatInfoFrom, get('communication/chatInfo', { contacts_id, contacts_type }))

export const shieldChat = (chatID: number, shielded: boolean) =>
  put('communication/setShield', { chatID, setShield: shielded ? 1 : 0 })

const nameOf = ({ contacts_id, contacts_type }: ChatTarget) => ({
  contactsID: contacts_id,
  contactsType: contacts_type,
})

const pinning = ({ contacts_id, contacts_type }: ChatTarget, pinned: boolean) => ({
  contactID: contacts_id,
  contactType: contacts_type,
  setTop: pinned ? 1 : 0,
})

export const pinConversation = (partner: ChatTarget, pinned: boolean) =>
  put('communication/chatListSetTop', pinning(partner, pinned), { query: nameOf(partner), quiet: true })

/** Like `pinConversation`, for a chat's settings. */
export const pinChat = (partner: ChatTarget, pinned: boolean) =>
  put('communication/chatListSetTop', pinning(partner, pinned))

export const removeConversation = (partner: ChatTarget) =>
  remove('communication/delChatList', nameOf(partner), { quiet: true })

export const readAllConversations = () => set('communication/cleanUnread')
export const follow = ({ contacts_id, contacts_type }: ChatTarget) =>
  set('communication/addFriends', { contacts_id, contacts_type })
export const unfollow = ({ contacts_id, contacts_type }: ChatTarget) =>
  set('communication/delFriends', { contactsID: contacts_id, contactsType: contacts_type })
export const startChat = (partner: ChatTarget) => set('communication/initInfo', partner)

/** Closes this phone's chat connection on the server. */
export const closeChatLine = () => post('communication/deleteFd', undefined, { endsSession: true })

/** All contacts that the account can chat with. */
export const addressBook = (keyword: string) => read(addressBookFrom, get('communication/addressList', { keyword }))
