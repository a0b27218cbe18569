import { defineStore } from 'pinia'
import { ref, shallowRef, watch } from 'vue'
import { adverts } from '@/calls/carousel'
import { commonWords, conversations, readAllConversations } from '@/calls/communication'
import { isDealer, isProvider } from '@/model/account'
import type { Advert } from '@/model/advert'
import { conversationsFrom, isContact, type ChatTarget, type CommonWord, type Conversation } from '@/model/chat'
import { dataOf, type Answer } from '@/runtime/answer'
import { onEvent } from '@/runtime/bus'
import { storage } from '@/runtime/device'
import {
  currentRoute,
  goBack,
  preloadView,
  pushPage,
  removeTabBarBadge,
  setTabBarBadge,
  topPage,
} from '@/runtime/pages'
import { withBusyButton, showToast } from '@/runtime/ui'
import { isRecord } from '@/utils/record'
import { sameSession } from '@/utils/session'
import { debounce } from '../debounce'
import { oncePerTick } from '../oncePerTick'
import { useJuser } from './Juser'
import { useSocket } from './socket'

const CHAT_ROOM = '/pages/marketing/chatRoom/chatRoom'

/** Index of the message tab, by type of store. */
const DEALER_TAB = 0
const PROVIDER_TAB = 2

/** Conversations shown at the start until the server has answered. */
const KEPT = 'msgList'
const KEPT_ROWS = 20

function keptFor(account: number | undefined): Conversation[] {
  const kept = storage.get(KEPT)
  return account && isRecord(kept) && kept.account === account ? conversationsFrom(kept.list) : []
}

const newestOf = (list: Conversation[]) => Math.max(0, ...list.map(({ last_send_time }) => last_send_time))

/** The conversation list, unread counts, and `intoChatRoom`. */
export const useMessage = defineStore('message', () => {
  const account = useJuser()
  const socket = useSocket()
  const msgList = shallowRef(keptFor(account.JuserInfo?.id))
  const unreadNum = ref(0)
  const usefulList = shallowRef<CommonWord[]>([])
  const fullScreenAD = shallowRef<Advert[]>([])
  /** The chat that is being opened. */
  let entering: ChatTarget | undefined
  let lastRequest = 0
  let answeredRequest = 0

  // Loads again even if a request is pending: its response may lack the new message.
  onEvent(
    'chatNews',
    debounce(() => void refreshQuietly()),
  )

  /** A silent connection may be dead: check whether the server has newer messages. */
  socket.checkWhenSilent(async () => {
    const known = newestOf(msgList.value)
    return (await refreshQuietly()) && newestOf(msgList.value) > known
  })

  watch(
    () => account.Jtoken,
    () => {
      entering = undefined
      msgList.value = []
      storage.remove(KEPT)
      unreadNum.value = 0
      usefulList.value = []
    },
    { flush: 'sync' },
  )

  /** Loads the conversations and updates the unread count. For pages with their own list, too. */
  async function readList(options?: { quiet: boolean }) {
    const same = sameSession()
    const request = ++lastRequest
    const answer = await conversations(options)
    // Responses can arrive out of order.
    if ('failed' in answer || !same() || request < answeredRequest) return answer
    answeredRequest = request
    msgList.value = answer.data
    storage.set(KEPT, { account: account.JuserInfo?.id, list: msgList.value.slice(0, KEPT_ROWS) })
    updateUnreadNum()
    return answer
  }

  async function loadList(options?: { quiet: boolean }): Promise<Answer<Conversation[]>> {
    if (!account.Jtoken) return { failed: '' }
    const same = sameSession()
    const answer = await readList(options)
    return same() ? answer : { failed: '' }
  }

  const queryMsgList = oncePerTick(() => loadList())
  /** Refreshes in the background, without error messages. */
  const refreshQuietly = async () => 'data' in (await loadList({ quiet: true }))

  function updateUnreadNum() {
    unreadNum.value = msgList.value.reduce((sum, { unread_num }) => sum + unread_num, 0)
    removeTabBarBadge(DEALER_TAB)
    removeTabBarBadge(PROVIDER_TAB)
    if (unreadNum.value === 0) return
    if (isDealer(account.JuserInfo)) setTabBarBadge(DEALER_TAB, String(unreadNum.value))
    if (isProvider(account.JuserInfo)) setTabBarBadge(PROVIDER_TAB, String(unreadNum.value))
  }

  // The conversations may arrive before the account, which decides which tab shows the count.
  watch(() => account.JuserInfo?.shop?.is_resource, updateUnreadNum)
  updateUnreadNum()

  async function readSocketMessage() {
    await readAllConversations()
    await loadList()
  }

  async function getUsefulList() {
    const answer = await commonWords()
    usefulList.value = dataOf(answer) ?? usefulList.value
    return answer
  }

  async function dealFullScreenAD() {
    const answer = await adverts('full_screen_ad')
    if ('data' in answer && answer.data.length > 0 && account.Jtoken) fullScreenAD.value = answer.data
  }

  /** Opens a chat once its newest messages are loaded. All pages use this. */
  async function intoChatRoom({ contacts_id, contacts_type }: ChatTarget) {
    const target = (entering = { contacts_id, contacts_type })
    socket.initWs()
    // A notice can lead from one chat to another. Close the first, or its input would end up in the second.
    if (currentRoute() === CHAT_ROOM) {
      if (isContact(socket.chatObj, contacts_id, contacts_type)) return void (await socket.syncMissed())
      goBack()
    }
    const from = topPage()
    socket.updateChatObj(target)
    const [loaded] = await withBusyButton(Promise.all([socket.updateChatRoomList(), preloadView(CHAT_ROOM)]))
    // Another chat or a notice was opened, or the session has ended.
    if (entering !== target || !isContact(socket.chatObj, contacts_id, contacts_type)) return
    entering = undefined
    // The user has left the page.
    if (topPage() !== from) return
    if (!loaded) return showToast({ title: '请检查网络后重试' })
    await pushPage(CHAT_ROOM)
  }

  return {
    msgList,
    unreadNum,
    usefulList,
    fullScreenAD,
    readList,
    queryMsgList,
    readSocketMessage,
    getUsefulList,
    dealFullScreenAD,
    intoChatRoom,
    // No page of the app uses these: their names are kept for other programs.
    updateUnreadNum,
  }
})
