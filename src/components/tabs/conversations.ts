import { shallowRef } from 'vue'
import { pinConversation, removeConversation } from '@/calls/communication'
import { NOTICES, type Conversation } from '@/model/chat'
import { pushPage } from '@/runtime/pages'
import { useMessage, useSocket } from '@/store'
import { useSubmit } from '@/forms/submit'
import { queryString } from '@/utils/url/codec'

/** Where a finger falls twice, the second tap would take back the first or hit the next row. */
export const guard = 400

/** What a list of conversations does with its rows. `reload` brings the list after a change. */
export function useConversationRows(reload: () => Promise<unknown>) {
  const chats = useMessage()
  const socket = useSocket()
  /** Counts what closes the rows that were drawn aside. */
  const done = shallowRef(0)

  function open(row: Conversation) {
    if (row.contacts_type !== NOTICES) return chats.intoChatRoom(row)
    socket.updateChatObj(row)
    return pushPage(`/pages/marketing/systemMessage/systemMessage?${queryString({ item: JSON.stringify(row) })}`, {
      known: row,
    })
  }

  const changing = { guard, onDone: () => void done.value++, event: reload }
  const pin = useSubmit((row: Conversation) => pinConversation(row, !row.set_top), changing)
  const remove = useSubmit((row: Conversation) => removeConversation(row), changing)

  return { done, open, pin, remove }
}
