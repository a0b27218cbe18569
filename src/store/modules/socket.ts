import { defineStore } from 'pinia'
import { ref, watch } from 'vue'
import { closeChatLine, startChat, storePicture, storeSound } from '@/calls/communication'
import { config } from '@/config'
import {
  incomingMessage,
  isContact,
  messagesFrom,
  newMessage,
  NOTICES,
  STAFF,
  type ChatMessage,
  type ChatTarget,
} from '@/model/chat'
import { readFrame, writeFrame } from '@/model/chatFrame'
import {
  requestsToday,
  contactRequests,
  countRequest,
  MAX_DAILY_REQUESTS,
  type ContactRequestCount,
  type ContactRequest,
} from '@/model/contactRequests'
import { emitEvent } from '@/runtime/bus'
import { networkType, push, storage } from '@/runtime/device'
import { withBusyButton, showModal, showToast } from '@/runtime/ui'
import { showOffline } from '@/utils/request'
import { sameSession } from '@/utils/session'
import { useChatRoom } from '../chatRoom'
import { useConnection } from '../connection'
import { chat } from '../signOut'
import { useJuser } from './Juser'

declare module '@/runtime/bus' {
  interface BusEvents {
    /** Message from the chat server: conversations and counts may have changed. */
    chatNews: undefined
    /** System notice for this account: pending items or permissions may have changed. */
    noticed: undefined
  }
}

/** The chat connection and the open chat. */
export const useSocket = defineStore('socket', () => {
  const account = useJuser()
  const { room, confirmSent, updateMessage, markLost, loadMissed, checkArrival, clearChat, loadUnsent } = useChatRoom()
  const { chatObj, chatListData, oppositeInChatRoom } = room
  const inChatRoom = ref(false)
  const chatRoomCommentService = ref<ContactRequestCount[]>([])

  /** The partner who is about to get a read receipt. */
  let reading: ChatTarget | undefined
  /** Set by `checkWhenSilent`. */
  let hasMissed = async () => false

  const { IsOpen, isPresent, initWs, closeWs, isAlive, send } = useConnection({
    async address() {
      // The server identifies the connection by the account's id.
      if (!account.JuserInfo?.id) await account.JupdateUserInfo()
      if (!account.JuserInfo?.id) throw new Error('The account has not loaded')
      const clientId = await push.clientId()
      const who = `token=${account.Jtoken}&uid=${account.JuserInfo.id}&user_type=${STAFF}`
      const phone = `imei=${storage.text('clientIMEI')}&uni_client_id=${clientId}&version=${config.APP_VERSION}`
      return `${config.SOCKET_SWRVER}?${who}&${phone}`
    },
    heartbeat: () => frame('ping', { user_type: STAFF }),
    onFrame: handleFrame,
    hasMissed: () => hasMissed(),
    onLost: markLost,
    onRestored() {
      emitEvent('chatNews', undefined)
      if (inChatRoom.value) void syncMissed()
    },
    onGiveUp() {
      networkType().then(
        (type) => type === 'none' && showOffline(1500),
        () => showToast({ title: '服务器连接失败,请稍后再试', isLowPriority: true }),
      )
    },
  })
  Object.assign(chat, { isOpen: isPresent, close: closeWs })

  // The token changes whenever a session starts or ends.
  watch(
    () => account.Jtoken,
    () => {
      closeWs()
      clearChat()
      chatRoomCommentService.value = []
    },
    { flush: 'sync' },
  )

  watch(
    () => account.JuserInfo?.id,
    (id) => id && loadUnsent(),
    { flush: 'sync' },
  )

  /** Loads messages that the connection has missed into the open chat. */
  async function syncMissed() {
    if ((await loadMissed())?.length) sendReadReceipt(chatObj.value)
  }

  const frame = (event: string, payload: object) =>
    writeFrame(event, { uid: account.JuserInfo?.id, token: account.Jtoken, ...payload })

  /** Returns false if there is no open connection. */
  const sendFrame = (event: string, payload: object) =>
    send(frame(event, payload), { echoes: event === 'subAccountSend' })

  function handleFrame(text: string) {
    const news = readFrame(text)
    if (!news) return
    emitEvent('chatNews', undefined)
    const { event, payload } = news
    if (event === 'logOut') return handleLogOut(payload)
    if (payload.type === 'message' && payload.sender_type === NOTICES) emitEvent('noticed', undefined)
    if (payload.type === 'message') handleMessage(payload)
    if (payload.type === 'read' && isContact(chatObj.value, payload.sender_id, payload.sender_type)) {
      oppositeInChatRoom.value = true
    }
  }

  /** The server names the phone to sign out, which may be another one. */
  function handleLogOut({ imei, content }: Record<string, unknown>) {
    if (!imei || String(imei) !== storage.text('clientIMEI')) return
    closeWs()
    void account.JlogOut({ forced: true })
    const reason = typeof content === 'string' && content ? content : '您的账号已退出登录，请重新登录'
    setTimeout(() => void showModal({ title: '温馨提示', content: reason, showCancel: false, isAppWide: true }), 1500)
  }

  function handleMessage(sent: Record<string, unknown>) {
    const partner = chatObj.value
    const self = { contacts_id: account.JuserInfo?.id ?? '', contacts_type: STAFF }
    const isFrom = (contact: ChatTarget) => isContact(contact, sent.sender_id, sent.sender_type)
    // Use the time of receipt: the clocks of phone and server may differ.
    if (isFrom(self)) return messagesFrom([{ ...sent, create_time: Date.now() / 1000 }]).forEach(confirmSent)
    if (!isFrom(partner)) return
    const message = incomingMessage(sent)
    // The server may send a message twice.
    if (chatListData.value.some(({ key }) => key === message.key)) return
    // Also while the chat is loading: its history may lack this message.
    room.unshiftChatRoomList(message)
    if (sent.msg_type === 'service_agree') room.consultant.value = 1
    if (!inChatRoom.value) return
    // One read receipt covers all messages of the next second.
    if (reading === partner) return
    reading = partner
    const same = sameSession()
    setTimeout(() => {
      if (reading === partner) reading = undefined
      if (same()) sendReadReceipt(partner)
    }, 1000)
  }

  const sendReadReceipt = ({ contacts_id, contacts_type }: ChatTarget) =>
    sendFrame('subAccountRead', { receiver_id: contacts_id, receiver_type: contacts_type })

  function sendMessage({ content, receiver_id, receiver_type, msg_type, ext }: ChatMessage): boolean {
    return sendFrame('subAccountSend', {
      message: content,
      receiver_id,
      receiver_type,
      msg_type,
      ext: Object.keys(ext).length > 0 ? JSON.stringify(ext) : undefined,
    })
  }

  type Written = Pick<ChatMessage, 'msg_type' | 'content'> & Partial<ChatMessage>

  function ownMessage(written: Written, { contacts_id, contacts_type } = chatObj.value) {
    return newMessage({
      sender_id: account.JuserInfo?.id,
      sender_type: STAFF,
      receiver_id: Number(contacts_id),
      receiver_type: Number(contacts_type),
      ...written,
    })
  }

  /** Sends a message and adds it to the open chat, marked if sending failed. Returns whether it was sent. */
  function writeMessage(written: Written) {
    const message = ownMessage(written)
    const isSent = sendMessage(message)
    room.unshiftChatRoomList({ ...message, isUnsure: isSent, send_fail: !isSent })
    if (!isSent) initWs()
    return isSent
  }

  /**
   * Adds a picture or voice message to the chat, uploads its file, then sends it. It goes to `partner` even if another
   * chat is opened meanwhile.
   */
  async function writeFile(written: Written & { file: string }, partner = chatObj.value) {
    const message = { ...ownMessage(written, partner), isUploading: true, send_fail: false }
    room.unshiftChatRoomList(message)
    const same = sameSession()
    const stored = await (message.msg_type === 'audio' ? storeSound : storePicture)(written.file)
    if (!same()) return
    if ('failed' in stored) return updateMessage(message.key, { isUploading: false, send_fail: true })
    const ext = { ...message.ext, url: stored.url }
    const isSent = sendMessage({ ...message, ext })
    updateMessage(message.key, { ext, isUploading: false, isUnsure: isSent, send_fail: !isSent })
    if (!isSent) initWs()
  }

  /** Resends a failed message as the newest one. If that fails, it keeps its place and mark. */
  async function sendAgainMsg(message: ChatMessage) {
    // Only the echo may have been lost, so check the history first. If that can't be loaded, don't resend.
    if (message.isUnsure && !(await withBusyButton(checkArrival(message)))) return
    if (!chatListData.value.some(({ key, send_fail }) => key === message.key && send_fail)) return
    const { file } = message
    const without = () => chatListData.value.filter(({ key }) => key !== message.key)
    if (file && !('url' in message.ext)) {
      chatListData.value = without()
      return void writeFile({ ...message, key: '', file })
    }
    if (!sendMessage(message)) return initWs()
    chatListData.value = without()
    room.unshiftChatRoomList(newMessage({ ...message, key: '', send_fail: false, isUnsure: true }))
  }

  /** Sends a request that is limited per day. Returns false if the limit is reached. */
  function askPartner(what: ContactRequest): boolean {
    const { contacts_id } = chatObj.value
    const { content, refusal } = contactRequests[what]
    if (requestsToday(chatRoomCommentService.value, contacts_id, what) >= MAX_DAILY_REQUESTS) {
      void showModal({ content: refusal, showCancel: false })
      return false
    }
    if (writeMessage({ msg_type: what, content })) {
      chatRoomCommentService.value = countRequest(chatRoomCommentService.value, contacts_id, what)
    }
    return true
  }

  return {
    ...room,
    IsOpen,
    initWs: () => void (account.Jtoken && initWs()),
    closeWs,
    isAlive,
    sendFrame,
    sendReadReceipt: () => sendReadReceipt(chatObj.value),
    syncMissed,
    writeMessage,
    writeFile,
    askPartner,
    sendAgainMsg,
    /** Sets the check for messages missed on a silent connection. */
    checkWhenSilent: (ask: typeof hasMissed) => void (hasMissed = ask),
    setInChatRoom: (open: boolean) => void (inChatRoom.value = open),
    async getChatInitInfo() {
      await startChat(chatObj.value)
    },
    // No page of the app uses these: their names are kept for other programs.
    inChatRoom,
    chatRoomCommentService,
    /** Closes this phone's connection on the server. */
    async updateCloseSocket() {
      await closeChatLine()
    },
  }
})
