import { ref, shallowRef, watch } from 'vue'
import { chatHistory } from '@/calls/communication'
import {
  blankPerson,
  isContact,
  isSameMessage,
  nobody,
  unsentFrom,
  type ChatMessage,
  type ChatTarget,
} from '@/model/chat'
import { dataOf } from '@/runtime/answer'
import { storage } from '@/runtime/device'
import { isRecord } from '@/utils/record'

const PAGE_SIZE = 20
/** Unsent messages and drafts are stored, as phones close apps in the background. */
const UNSENT = 'chatUnsent'
const DRAFTS = 'chatDrafts'

const isUnsent = ({ send_fail, isUploading }: ChatMessage) => send_fail === true || isUploading === true
/** Not confirmed by the server. */
const isUnconfirmed = (message: ChatMessage) => isUnsent(message) || message.isUnsure === true
const markedLost = (message: ChatMessage) => (message.isUnsure ? { ...message, send_fail: true } : message)
const idOf = ({ key, arrivedAs }: ChatMessage) => arrivedAs ?? key

/** The open chat, or the last one: its partner and messages, newest first. */
export function useChatRoom() {
  const chatObj = shallowRef(nobody)
  const chatListData = shallowRef<ChatMessage[]>([])
  const leftInfo = shallowRef(blankPerson)
  const rightInfo = shallowRef(blankPerson)
  /** 0 while this account isn't the partner's adviser. */
  const consultant = ref<number>()
  /** The partner has read all messages shown. */
  const oppositeInChatRoom = ref(false)
  let page = 0
  /** Identifies the current load, so that outdated responses can be dropped. */
  let loading: object | undefined
  /** Failed messages of chats that have been left since. */
  const unsent = shallowRef(unsentFrom(storage.get(UNSENT)))
  watch([chatListData, unsent], (lists) => {
    // Local files are gone after a restart: keep only messages whose file was uploaded.
    const whole = lists.flat().filter((message) => isUnconfirmed(message) && (!message.file || 'url' in message.ext))
    if (whole.length > 0)
      storage.set(
        UNSENT,
        whole.map((message) => ({ ...message, file: undefined })),
      )
    else storage.remove(UNSENT)
  })

  /** Unfinished texts by chat. */
  const drafts = () => {
    const kept = storage.get(DRAFTS)
    return isRecord(kept) ? kept : {}
  }
  const nameOf = ({ contacts_id, contacts_type }: ChatTarget) => `${contacts_type}-${contacts_id}`
  const draftFor = (partner: ChatTarget) => String(drafts()[nameOf(partner)] ?? '')
  const keepDraft = (partner: ChatTarget, text: string) =>
    void storage.set(DRAFTS, { ...drafts(), [nameOf(partner)]: text || undefined })

  function updateChatObj({ contacts_id, contacts_type }: ChatTarget) {
    if (!isContact(chatObj.value, contacts_id, contacts_type)) {
      oppositeInChatRoom.value = false
      loading = undefined
    }
    chatObj.value = { contacts_id, contacts_type }
  }

  const historyAt = async (page: number) => dataOf(await chatHistory({ ...chatObj.value, page, limit: PAGE_SIZE }))

  const isFromPartner = ({ sender_id, sender_type }: ChatMessage) => isContact(chatObj.value, sender_id, sender_type)
  const isToPartner = ({ receiver_id, receiver_type }: ChatMessage) =>
    isContact(chatObj.value, receiver_id, receiver_type)

  const newestId = () => Math.max(0, ...chatListData.value.map((message) => Number(idOf(message)) || 0))

  const withoutKnown = (messages: ChatMessage[]) => {
    const known = new Set(chatListData.value.map(idOf))
    return messages.filter(({ key }) => !known.has(key))
  }

  /** Loads the newest messages, or the next older page. Returns whether it succeeded. */
  async function updateChatRoomList(next = false): Promise<boolean> {
    if (!chatObj.value.contacts_id || (next && loading)) return false
    if (!next) {
      page = 0
      // The history brings the read state of each message.
      oppositeInChatRoom.value = false
      unsent.value = [...chatListData.value.filter(isUnconfirmed), ...unsent.value]
      chatListData.value = []
    }
    const mine = (loading = {})
    // New messages shift older ones to later pages.
    const count = chatListData.value.filter((message) => !isUnsent(message)).length
    const wanted = Math.max(page, Math.floor(count / PAGE_SIZE)) + 1
    const history = await historyAt(wanted)
    // Another chat was opened, or this one was reloaded.
    if (loading !== mine) return false
    loading = undefined
    if (!history) return false

    page = wanted
    consultant.value = history.consultant
    const older = withoutKnown(history.messages)
    chatListData.value = [...chatListData.value, ...older]
    if (!next) {
      leftInfo.value = history.partner
      rightInfo.value = history.self
      chatListData.value = [...unsent.value.filter(isToPartner), ...chatListData.value]
      unsent.value = unsent.value.filter((message) => !isToPartner(message))
    }
    confirmAll(older)
    return true
  }

  /** Confirms own messages that are in the server's list, oldest first. */
  function confirmAll(messages: ChatMessage[]) {
    for (const message of messages.toReversed()) if (!isFromPartner(message)) confirmSent(message)
  }

  function confirmSent(sent: ChatMessage) {
    const isInOpenChat = isToPartner(sent)
    const list = isInOpenChat ? chatListData : unsent
    const isCandidate = (message: ChatMessage) => message.isUnsure === true && isSameMessage(message, sent)
    // Messages of the current connection come before those lost on an earlier one.
    const current = list.value.findLastIndex((message) => isCandidate(message) && !message.send_fail)
    const index = current >= 0 ? current : list.value.findLastIndex(isCandidate)
    const message = list.value[index]
    if (!message) return
    const marked = list.value.map((other) =>
      other !== message && isCandidate(other) ? { ...other, others: [...(other.others ?? []), sent.id] } : other,
    )
    // The loaded history may contain it already; a chat that was left loads it with its history.
    const isDuplicate = !isInOpenChat || marked.some(({ key }) => key === sent.key)
    const arrived = { ...message, arrivedAs: sent.key, isUnsure: false, send_fail: false }
    list.value = isDuplicate ? marked.toSpliced(index, 1) : marked.with(index, arrived)
  }

  /** Loads messages missed while disconnected. Returns those of the partner, or undefined if loading failed. */
  async function loadMissed(): Promise<ChatMessage[] | undefined> {
    const partner = chatObj.value
    const history = await historyAt(1)
    if (!history || chatObj.value !== partner) return undefined
    const { messages } = history
    confirmAll(withoutKnown(messages))
    const unknown = withoutKnown(messages)
    const missed = unknown.filter(isFromPartner)
    if (unknown.length < PAGE_SIZE) chatListData.value = [...missed, ...chatListData.value]
    else {
      // More than a page was missed: restart from the newest page, and load the gap with the older messages.
      chatListData.value = [...chatListData.value.filter(isUnconfirmed), ...messages]
      page = 1
      loading = undefined
    }
    return missed
  }

  /** Loads older messages until it is clear whether an unconfirmed one has arrived. Returns false if loading failed. */
  async function checkArrival({ key, after = 0 }: ChatMessage): Promise<boolean> {
    if (!(await loadMissed())) return false
    const isInDoubt = () => chatListData.value.some((message) => message.key === key && message.isUnsure)
    const reachesBack = () => chatListData.value.some((message) => Number(idOf(message)) <= after)
    for (let count = 0; isInDoubt() && !reachesBack() && count < chatListData.value.length;) {
      count = chatListData.value.length
      if (!(await updateChatRoomList(true))) return false
    }
    return true
  }

  /** Adds a message to its chat, open or not. */
  function unshiftChatRoomList(message: ChatMessage) {
    if (!isFromPartner(message) && !isToPartner(message)) return void (unsent.value = [message, ...unsent.value])
    if (isFromPartner(message)) return void (chatListData.value = [message, ...chatListData.value])
    storeReadState()
    chatListData.value = [{ ...message, after: newestId() }, ...chatListData.value]
  }

  /** A new message hasn't been read yet: move the chat's read state to the messages before it. */
  function storeReadState() {
    if (!oppositeInChatRoom.value) return
    oppositeInChatRoom.value = false
    chatListData.value = chatListData.value.map((message) =>
      message.is_read || isFromPartner(message) || isUnconfirmed(message) ? message : { ...message, is_read: 1 },
    )
  }

  /** Updates a message in the open chat or among the unsent ones. */
  function updateMessage(key: string, fields: Partial<ChatMessage>) {
    const changed = (list: ChatMessage[]) =>
      list.map((message) => (message.key === key ? { ...message, ...fields } : message))
    chatListData.value = changed(chatListData.value)
    unsent.value = changed(unsent.value).filter(isUnconfirmed)
  }

  /** Marks unconfirmed messages as failed after a disconnect, so that they can be resent. */
  function markLost() {
    chatListData.value = chatListData.value.map(markedLost)
    unsent.value = unsent.value.map(markedLost)
  }

  /** Clears the chat at sign-out. Unsent messages stay in storage for the same user. */
  function clearChat() {
    unsent.value = [...chatListData.value.filter(isUnconfirmed).map(markedLost), ...unsent.value]
    updateChatObj(nobody)
    chatListData.value = []
    leftInfo.value = rightInfo.value = blankPerson
  }

  /** Loads the new user's unsent messages. */
  const loadUnsent = () => void (unsent.value = unsentFrom(storage.get(UNSENT)))

  return {
    room: {
      chatObj,
      chatListData,
      leftInfo,
      rightInfo,
      consultant,
      oppositeInChatRoom,
      updateChatObj,
      updateChatRoomList,
      unshiftChatRoomList,
      draftFor,
      keepDraft,
    },
    confirmSent,
    updateMessage,
    markLost,
    loadMissed,
    checkArrival,
    clearChat,
    loadUnsent,
  }
}
