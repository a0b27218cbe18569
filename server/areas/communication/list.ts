import { fail, ok, paged, type Area } from '../../calls'
import type { Fields } from '../../fields'
import { transferablesOf } from '../subAccount/transfers'
import { NOTICES, STAFF, STORE, type Contact, type Conversation, type Party } from './chats'
import { chatsOf } from './conversations'

const noticeNames: Record<string, string> = { system: '系统通知' }

const person = ({ id, name, head_image, phone }: Contact) => ({ id, username: name, avatar: head_image, phone })

/** Requests have three ways of naming a partner's id and type. */
const partnerIn = (fields: Fields): Party => {
  const keys = ['contacts_id', 'contactsID', 'contactID']
  const key = keys.find((name) => fields.has(name)) ?? ''
  return { id: fields.number(key), type: fields.number(key.replace(/_id$/, '_type').replace(/ID$/, 'Type')) }
}

/** Conversations. Live messages use the socket instead. */
export const calls: Area = (app, world) => {
  const chats = chatsOf(world)

  transferablesOf(world).push({
    ownedBy: ({ id }) => chats.business(id).map((chat) => ({ id: chat.id, isOpen: false })),
    withoutOwner: () => [],
    transfer: (ids, to) => chats.transfer(ids, to.id),
  })

  const row = ({ id, partner, notice, set_top, set_shield, unread, messages }: Conversation) => {
    const { name, head_image } = chats.contact(partner)
    const last = messages.at(-1)
    return {
      id,
      contacts_id: partner.id,
      contacts_type: partner.type,
      contacts_notice_type: notice,
      type: notice ? 1 : 2,
      contacts_name: noticeNames[notice] ?? name,
      contacts_head_image: notice ? '/static/sample/faces/notices.png' : head_image,
      content: last?.content ?? '',
      last_send_time: last?.create_time ?? 0,
      set_top,
      // Muted conversations stay in the list, but don't count as unread.
      unread_num: set_shield ? '0' : `${unread}`,
    }
  }

  const isNotice = ({ partner }: Conversation) => Number(partner.type === NOTICES)
  const time = ({ messages }: Conversation) => messages.at(-1)?.create_time ?? 0

  app.get('communication/getChatList', ({ account }) => {
    const shown = chats.list(account.id).filter(({ removed, messages }) => !removed && messages.length > 0)
    const sorted = shown.sort((a, b) => isNotice(b) - isNotice(a) || b.set_top - a.set_top || time(b) - time(a))
    return ok({ list: sorted.map(row) })
  })

  app.get('communication/getChatRecode', ({ account, query }) => {
    const partner = partnerIn(query)
    const { consultant, messages } = chats.conversation(account.id, partner)
    const info = {
      contact: person(chats.contact(partner)),
      current: person(chats.contact({ id: account.id, type: STAFF })),
      consultant,
    }
    return ok({ info, list: paged([...messages].reverse(), query) })
  })

  app.get('communication/chatInfo', ({ account, query }) => {
    const partner = partnerIn(query)
    const { name, head_image, is_agent = 0 } = chats.contact(partner)
    const { id, set_top, set_shield } = chats.conversation(account.id, partner)
    const is_resource = partner.type === STORE ? (world.store(partner.id)?.is_resource ?? 0) : 0
    const kind = { contacts_type: partner.type, is_resource, is_agent }
    return ok({ id, avatar: head_image, username: name, ...kind, set_top, set_shield })
  })

  app.put('communication/setShield', ({ account, body }) => {
    const chat = chats.list(account.id).find(({ id }) => id === body.number('chatID'))
    if (!chat) return fail('会话不存在')
    chat.set_shield = body.number('setShield') ? 1 : 0
    return ok()
  })

  app.post('communication/initInfo', () => ok())

  app.post('communication/deleteFd', ({ token }) => {
    for (const connection of chats.connections) if (connection.token === token) connection.cut('close')
    return ok()
  })

  app.put('communication/chatListSetTop', ({ account, body }) => {
    chats.conversation(account.id, partnerIn(body)).set_top = body.number('setTop') ? 1 : 0
    return ok()
  })

  app.delete('communication/delChatList', ({ account, query }) => {
    Object.assign(chats.conversation(account.id, partnerIn(query)), { removed: true, unread: 0 })
    return ok()
  })

  app.post('communication/cleanUnread', ({ account }) => {
    chats.readAll(account.id)
    return ok()
  })

  app.post('communication/addFriends', ({ account, body }) => {
    chats.follow(account.id, partnerIn(body), true)
    return ok(null, '关注成功')
  })

  app.post('communication/delFriends', ({ account, body }) => {
    chats.follow(account.id, partnerIn(body), false)
    return ok(null, '已取消关注')
  })
}
