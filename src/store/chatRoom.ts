import { ref, shallowRef } from 'vue'
import { chatHistory } from '@/calls/communication'
import { blankPerson, isContact, nobody, type ChatMessage, type ChatTarget } from '@/model/chat'

const PAGE_SIZE = 20

/** The chat that is open, or was opened last: the partner and the messages, newest first. */
export function useChatRoom() {
  const chatObj = shallowRef(nobody)
  const chatListData = shallowRef<ChatMessage[]>([])
  const leftInfo = shallowRef(blankPerson)
  const rightInfo = shallowRef(blankPerson)
  /** 0 while this account isn't the partner's adviser. */
  const consultant = ref<number>()
  /** The partner reads along. */
  const oppositeInChatRoom = ref(false)
  let page = 0
  /** The load that is under way. */
  let loading: object | undefined
  /** The newest message that surely got through. */
  let arrived: string | undefined

  function updateChatObj({ contacts_id, contacts_type }: ChatTarget) {
    if (!isContact(chatObj.value, contacts_id, contacts_type)) {
      oppositeInChatRoom.value = false
      loading = undefined
    }
    chatObj.value = { contacts_id, contacts_type }
  }

  const historyAt = (page: number) => chatHistory({ ...chatObj.value, page, limit: PAGE_SIZE })

  const isFromPartner = ({ sender_id, sender_type }: ChatMessage) => isContact(chatObj.value, sender_id, sender_type)

  const withoutKnown = (messages: ChatMessage[]) => {
    const known = new Set(chatListData.value.map(({ key }) => key))
    return messages.filter(({ key }) => !known.has(key))
  }

  /** Loads the newest messages, or the next older ones. Tells whether they came. */
  async function updateChatRoomList(next = false): Promise<boolean> {
    if (!chatObj.value.contacts_id || (next && loading)) return false
    if (!next) {
      page = 0
      chatListData.value = []
    }
    const mine = (loading = {})
    const wanted = page + 1
    const history = await historyAt(wanted)
    // By now another chat may be open, or this one asked for anew.
    if (loading !== mine) return false
    loading = undefined
    if (!history) return false

    page = wanted
    consultant.value = history.consultant
    // New messages push older ones to the next page, where they come a second time.
    chatListData.value = [...chatListData.value, ...withoutKnown(history.messages)]
    if (page === 1) {
      leftInfo.value = history.partner
      rightInfo.value = history.self
      allArrived()
    }
    return true
  }

  /** Adds what the partner wrote while no line was there to bring it. Tells whether there was anything. */
  async function catchUp(): Promise<boolean> {
    const partner = chatObj.value
    const history = await historyAt(1)
    if (!history || chatObj.value !== partner) return false
    const missed = withoutKnown(history.messages).filter(isFromPartner)
    chatListData.value = [...missed, ...chatListData.value]
    return missed.length > 0
  }

  function unshiftChatRoomList(message: ChatMessage) {
    chatListData.value = [message, ...chatListData.value]
  }

  const allArrived = () => void (arrived = chatListData.value[0]?.key)

  /** What was sent since the server was last heard went down with the line: it can be sent again. */
  function markLost() {
    const at = chatListData.value.findIndex(({ key }) => key === arrived)
    const count = at < 0 ? chatListData.value.length : at
    chatListData.value = chatListData.value.map((message, i) =>
      i < count && !isFromPartner(message) ? { ...message, send_fail: true } : message,
    )
  }

  function leave() {
    updateChatObj(nobody)
    chatListData.value = []
    leftInfo.value = rightInfo.value = blankPerson
  }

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
    },
    allArrived,
    markLost,
    catchUp,
    leave,
  }
}
