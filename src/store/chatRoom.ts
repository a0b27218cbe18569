import { ref, shallowRef } from 'vue'
import { blankPerson, isContact, messagesFrom, nobody, type ChatMessage, type ChatTarget } from '@/model/chat'
import { recordLike } from '@/model/rows'
import { isRecord } from '@/utils/record'
import { request } from '@/utils/request'
import { queryString } from '@/utils/url/codec'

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

  /** Loads the newest messages, or the next older ones. Tells whether they came. */
  async function updateChatRoomList(next = false): Promise<boolean> {
    if (!chatObj.value.contacts_id || (next && loading)) return false
    if (!next) {
      page = 0
      chatListData.value = []
    }
    const mine = (loading = {})
    const asked = { ...chatObj.value, page: page + 1, limit: PAGE_SIZE }
    const answer = await request({ url: `/apishop/communication/getChatRecode?${queryString(asked)}`, method: 'GET' })
    // By now another chat may be open, or this one asked for anew.
    if (loading !== mine) return false
    loading = undefined
    const { info, list } = isRecord(answer?.data) ? answer.data : {}
    if (!isRecord(info) || !isRecord(list)) return false

    page = asked.page
    consultant.value = info.consultant === undefined ? undefined : Number(info.consultant)
    const known = new Set(chatListData.value.map(({ key }) => key))
    // New messages push older ones to the next page, where they come a second time.
    const older = messagesFrom(list.data).filter(({ key }) => !known.has(key))
    chatListData.value = [...chatListData.value, ...older]
    if (page === 1) {
      leftInfo.value = recordLike(blankPerson, info.contact)
      rightInfo.value = recordLike(blankPerson, info.current)
      allArrived()
    }
    return true
  }

  function unshiftChatRoomList(message: ChatMessage) {
    chatListData.value = [message, ...chatListData.value]
  }

  const allArrived = () => void (arrived = chatListData.value[0]?.key)

  /** What was sent since the server was last heard went down with the line: it can be sent again. */
  function markLost() {
    const at = chatListData.value.findIndex(({ key }) => key === arrived)
    const count = at < 0 ? chatListData.value.length : at
    chatListData.value = chatListData.value.map((message, i) => (i < count ? { ...message, send_fail: true } : message))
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
    leave,
  }
}
