import { ref, shallowRef, watch } from 'vue'
import { chatHistory } from '@/calls/communication'
import { dataOf } from '@/runtime/answer'
import {
  blankPerson,
  isContact,
  isSameMessage,
  nobody,
  unsentFrom,
  type ChatMessage,
  type ChatTarget,
} from '@/model/chat'
import { storage } from '@/runtime/device'
import { isRecord } from '@/utils/record'

const PAGE_SIZE = 20
/** What was typed and not sent outlives the app: a phone closes it as soon as it needs the room. */
const UNSENT = 'chatUnsent'
const DRAFTS = 'chatDrafts'

const isUnsent = ({ send_fail, isUploading }: ChatMessage) => send_fail === true || isUploading === true
/** The phone alone knows of it, as far as anybody can tell. */
const isOurs = (message: ChatMessage) => isUnsent(message) || message.isUnsure === true
const lost = (message: ChatMessage) => (message.isUnsure ? { ...message, send_fail: true } : message)
const idOf = ({ key, arrivedAs }: ChatMessage) => arrivedAs ?? key

/** The chat that is open, or was opened last: the partner and the messages, newest first. */
export function useChatRoom() {
  const chatObj = shallowRef(nobody)
  const chatListData = shallowRef<ChatMessage[]>([])
  const leftInfo = shallowRef(blankPerson)
  const rightInfo = shallowRef(blankPerson)
  /** 0 while this account isn't the partner's adviser. */
  const consultant = ref<number>()
  /** The partner has read all that stands here. */
  const oppositeInChatRoom = ref(false)
  let page = 0
  /** The load that is under way. */
  let loading: object | undefined
  /** What was typed in vain in chats that were left since: it waits for their next visit. */
  const unsent = shallowRef(unsentFrom(storage.get(UNSENT)))
  watch([chatListData, unsent], (lists) => {
    // The local file of a picture is gone after a restart, the one that the server has stored is not.
    const whole = lists.flat().filter((message) => isOurs(message) && (!message.file || 'url' in message.ext))
    if (whole.length > 0)
      storage.set(
        UNSENT,
        whole.map((message) => ({ ...message, file: undefined })),
      )
    else storage.remove(UNSENT)
  })

  /** Half sentences wait in their chats. */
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

  /** Loads the newest messages, or the next older ones. Tells whether they came. */
  async function updateChatRoomList(next = false): Promise<boolean> {
    if (!chatObj.value.contacts_id || (next && loading)) return false
    if (!next) {
      page = 0
      // From here on the history says what was read.
      oppositeInChatRoom.value = false
      unsent.value = [...chatListData.value.filter(isOurs), ...unsent.value]
      chatListData.value = []
    }
    const mine = (loading = {})
    // New messages push older ones to later pages.
    const count = chatListData.value.filter((message) => !isUnsent(message)).length
    const wanted = Math.max(page, Math.floor(count / PAGE_SIZE)) + 1
    const history = await historyAt(wanted)
    // By now another chat may be open, or this one asked for anew.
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
    settle(older)
    return true
  }

  /** The server has these messages: the oldest of ours like them are no longer in doubt. */
  function settle(messages: ChatMessage[]) {
    for (const message of messages.toReversed()) if (!isFromPartner(message)) tellArrived(message)
  }

  function tellArrived(sent: ChatMessage) {
    const isHere = isToPartner(sent)
    const place = isHere ? chatListData : unsent
    const isLike = (message: ChatMessage) => message.isUnsure === true && isSameMessage(message, sent)
    // What went out on this line comes before what was lost on an earlier one.
    const fresh = place.value.findLastIndex((message) => isLike(message) && !message.send_fail)
    const at = fresh >= 0 ? fresh : place.value.findLastIndex(isLike)
    const list = place.value.map((message, index) =>
      index !== at && isLike(message) ? { ...message, others: [...(message.others ?? []), sent.id] } : message,
    )
    const message = list[at]
    if (!message) return
    const arrived = { ...message, arrivedAs: sent.key, isUnsure: false, send_fail: false }
    // A list that was just loaded holds it already; a chat that was left gets it with its history.
    place.value = !isHere || list.some(({ key }) => key === sent.key) ? list.toSpliced(at, 1) : list.with(at, arrived)
  }

  /** Settles what was said while no line was there. Gives what the partner wrote, or nothing where nobody can tell. */
  async function catchUp(): Promise<ChatMessage[] | undefined> {
    const partner = chatObj.value
    const history = await historyAt(1)
    if (!history || chatObj.value !== partner) return undefined
    const { messages } = history
    settle(withoutKnown(messages))
    const unknown = withoutKnown(messages)
    const missed = unknown.filter(isFromPartner)
    if (unknown.length < PAGE_SIZE) chatListData.value = [...missed, ...chatListData.value]
    else {
      // More than a page was missed: what lies between comes with the older ones.
      chatListData.value = [...chatListData.value.filter(isOurs), ...messages]
      page = 1
      loading = undefined
    }
    return missed
  }

  /** Reads back to where a message in doubt was written: then it is known whether it arrived. Tells whether it is. */
  async function findOut({ key, after = 0 }: ChatMessage): Promise<boolean> {
    if (!(await catchUp())) return false
    const isInDoubt = () => chatListData.value.some((message) => message.key === key && message.isUnsure)
    const reachesBack = () => chatListData.value.some((message) => Number(idOf(message)) <= after)
    for (let count = 0; isInDoubt() && !reachesBack() && count < chatListData.value.length;) {
      count = chatListData.value.length
      if (!(await updateChatRoomList(true))) return false
    }
    return true
  }

  /** Also for what was said in a chat that has been left since: that waits there. */
  function unshiftChatRoomList(message: ChatMessage) {
    if (!isFromPartner(message) && !isToPartner(message)) return void (unsent.value = [message, ...unsent.value])
    if (isFromPartner(message)) return void (chatListData.value = [message, ...chatListData.value])
    keepRead()
    chatListData.value = [{ ...message, after: newestId() }, ...chatListData.value]
  }

  /** The partner has read what stands here, not what is written from now on. */
  function keepRead() {
    if (!oppositeInChatRoom.value) return
    oppositeInChatRoom.value = false
    chatListData.value = chatListData.value.map((message) =>
      message.is_read || isFromPartner(message) || isOurs(message) ? message : { ...message, is_read: 1 },
    )
  }

  /** Wherever the message stands by now: its chat may have been left. */
  function change(key: string, fields: Partial<ChatMessage>) {
    const changed = (list: ChatMessage[]) =>
      list.map((message) => (message.key === key ? { ...message, ...fields } : message))
    chatListData.value = changed(chatListData.value)
    unsent.value = changed(unsent.value).filter(isOurs)
  }

  /** What has not come back may have gone down with the line: it can be sent again. */
  function markLost() {
    chatListData.value = chatListData.value.map(lost)
    unsent.value = unsent.value.map(lost)
  }

  /** The session ends. What was typed in vain stays on the phone, for the same person. */
  function leave() {
    unsent.value = [...chatListData.value.filter(isOurs).map(lost), ...unsent.value]
    updateChatObj(nobody)
    chatListData.value = []
    leftInfo.value = rightInfo.value = blankPerson
  }

  /** Somebody has signed in; when it is somebody else, nothing of the last one is left on the phone. */
  const enter = () => void (unsent.value = unsentFrom(storage.get(UNSENT)))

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
    tellArrived,
    change,
    markLost,
    catchUp,
    findOut,
    leave,
    enter,
  }
}
