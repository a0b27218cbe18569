import { onEvent } from '@/runtime/bus'
import { launch, push, speak, storage, systemInfo, vibrate } from '@/runtime/device'
import { openPage, relaunch } from '@/runtime/pages'
import { useJuser, useMessage } from '@/store'
import { debounce } from '@/store/debounce'
import { isRecord } from '@/utils/record'

const CHAT_ROOM = '/pages/marketing/chatRoom/chatRoom'

function refreshCounts() {
  void useJuser().vuexApi_getIndexNumCount()
  void useMessage().queryMsgList()
}

/** Opens the page of a push notice, or the chat with the given contact. */
async function open(payload: unknown) {
  if (!isRecord(payload) || typeof payload.location !== 'string') return
  const { location, contacts_id, contacts_type } = payload
  if (location !== CHAT_ROOM) return void (await openPage(location))
  if (contacts_id === undefined || contacts_type === undefined) return
  await useMessage().intoChatRoom({ contacts_id: Number(contacts_id), contacts_type: Number(contacts_type) })
}

/** Handles push notices and notices from the socket, as long as the app runs. */
export function uniPush() {
  const followUp = () => void useJuser().JupdateUserInfo().then(useJuser().vuexApi_getIndexNumCount)
  onEvent('noticed', debounce(followUp))
  push.onTap(({ payload }) => {
    refreshCounts()
    if (useJuser().JisLogin) void open(payload).catch(() => {})
    else void relaunch('/pages/main/JLogin/JLogin').then(launch.closeSplash)
  })
  push.onReceive((notice) => {
    refreshCounts()
    if (storage.text('voice_reminder') === '1') {
      vibrate(500)
      speak('你有一条新的订单')
    }
    if (systemInfo().platform === 'ios' && notice.type !== 'receive') return
    push.showLocal(notice)
    push.autoDisplay(true)
  })
}
