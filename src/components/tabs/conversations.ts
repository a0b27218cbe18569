import { shallowRef } from 'vue'
import { pinConversation, removeConversation } from '@/calls/communication'
import { useSubmit } from '@/forms/submit'
import { NOTICES, type Conversation } from '@/model/chat'
import { throttle, pushPage } from '@/runtime/pages'
import { useMessage, useSocket } from '@/store'
import { queryString } from '@/utils/url/codec'

/** Actions for a list of conversations. `reload` updates the list after a change. */
export function useConversationRows(reload: () => Promise<unknown>) {
  const chats = useMessage()
  const socket = useSocket()
  /** Counts the actions. Each closes the rows that are swiped open. */
  const actionCount = shallowRef(0)

  function open(row: Conversation) {
    if (row.contacts_type !== NOTICES) return chats.intoChatRoom(row)
    socket.updateChatObj(row)
    return pushPage(`/pages/marketing/systemMessage/systemMessage?${queryString({ item: JSON.stringify(row) })}`, {
      preview: row,
    })
  }

  const changing = { onDone: () => void actionCount.value++, event: reload }
  const pin = useSubmit((row: Conversation) => pinConversation(row, !row.set_top), changing)
  const remove = useSubmit((row: Conversation) => removeConversation(row), changing)

  // The rows move after an action: a double tap would hit the next one.
  return { actionCount, open, pin: throttle(pin.run), remove: throttle(remove.run) }
}
