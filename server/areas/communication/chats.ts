import type { AppUser } from '../../records'
import type { World } from '../../world'
import { storeContact } from '../shop/owners'

/** Types of chat partners. Ids are unique only within a type. */
export const CUSTOMER = 0
export const STORE = 1
export const STAFF = 2
export const NOTICES = 99

export interface Party {
  id: number
  type: number
}

export interface Contact extends Party {
  name: string
  head_image: string
  phone: string
  /** 1 for partners, who refer customers. */
  is_agent?: 0 | 1
}

export interface MessageBody {
  msg_type: string
  content: string
  /** JSON, as the app sends it. */
  ext?: string
}

interface Message extends MessageBody {
  id: number
  sender_id: number
  sender_type: number
  receiver_id: number
  receiver_type: number
  is_read: 0 | 1
  is_withdraw: 0
  has_action: 0
  action_feedback: ''
  create_time: number
}

export interface Conversation {
  id: number
  partner: Party
  /** Type of the notices; empty for chats with people. */
  notice: string
  set_top: 0 | 1
  set_shield: 0 | 1
  unread: number
  /** Hidden from the list until the next message. */
  removed: boolean
  /** 1 if the customer has accepted this account as their adviser. */
  consultant: 0 | 1
  /** Oldest first. */
  messages: Message[]
}

export type Cut = 'close' | 'drop' | 'silent'

/** The open connection of one phone. */
export interface Connection {
  account: number
  token: string
  imei: string
  send(event: string, payload: object): void
  cut(how: Cut): void
}

const isSame = (a: Party, b: Party) => a.id === b.id && a.type === b.type

export class Chats {
  /** Customers and partners, who have no account in this app. */
  customers: Contact[] = []
  /** Users of the customers' app: the same list as `appUsersOf`. */
  users: AppUser[] = []
  connections = new Set<Connection>()
  private lists = new Map<number, Conversation[]>()
  /** Successors, by the account whose conversations they took over. */
  private successors = new Map<number, number>()
  private followed = new Map<number, Party[]>()

  constructor(private readonly world: World) {}

  contact({ id, type }: Party): Contact {
    const account = type === STAFF ? this.world.account(id) : undefined
    if (account) return { id, type, name: account.name, head_image: account.head_image, phone: account.phone }
    const store = type === STORE ? this.world.store(id) : undefined
    if (store) {
      const { op_phone: phone } = storeContact(this.world, store)
      return { id, type, name: store.name, head_image: store.shop_head_image, phone }
    }
    const customer = this.customers.find((other) => isSame(other, { id, type }))
    if (customer) return customer
    const user = type === CUSTOMER ? this.users.find((other) => other.id === id) : undefined
    if (user) return { id, type, name: user.username, head_image: user.avatar_image, phone: user.phone }
    return { id, type, name: `客户${id}`, head_image: '', phone: '' }
  }

  list(account: number): Conversation[] {
    const list = this.lists.get(account) ?? []
    this.lists.set(account, list)
    return list
  }

  conversation(account: number, partner: Party, notice = ''): Conversation {
    const list = this.list(account)
    const found = list.find((other) => isSame(other.partner, partner) && other.notice === notice)
    if (found) return found
    const created: Conversation = {
      id: this.world.newId(),
      partner,
      notice,
      set_top: 0,
      set_shield: 0,
      unread: 0,
      removed: false,
      consultant: 0,
      messages: [],
    }
    list.push(created)
    return created
  }

  /**
   * Sends a message. Staff on either side have it in their conversations, and their phones receive it immediately.
   */
  write(from: Party, partner: Party, body: MessageBody, create_time?: number) {
    const to = this.receiverFor(partner)
    const message = this.message(from, to, body, create_time)
    if (to.type === STAFF) {
      const conversation = this.addMessage(to.id, this.conversation(to.id, from), message)
      conversation.unread++
      if (body.msg_type === 'service_agree') conversation.consultant = 1
    }
    // Messages to a store also go to its boss, who replies under their own name. Sample messages, which have a time,
    // are considered answered.
    const boss = to.type === STORE && create_time === undefined && this.world.store(to.id)?.manager_id
    if (boss) this.addMessage(boss, this.conversation(boss, from), message).unread++
    // The sender's phone expects the echo in the chat that it was written in, even if a successor receives the
    // message.
    const echo = { ...message, receiver_id: partner.id }
    if (from.type === STAFF && !isSame(from, to))
      this.addMessage(from.id, this.conversation(from.id, to), message, echo)
  }

  /** Messages to an employee who has left go to the successor. */
  private receiverFor(partner: Party): Party {
    const successor =
      partner.type === STAFF && !this.world.account(partner.id)?.shop_id && this.successors.get(partner.id)
    return successor ? this.receiverFor({ id: successor, type: STAFF }) : partner
  }

  private message(from: Party, to: Party, body: MessageBody, create_time = this.world.now()): Message {
    return {
      ...body,
      id: this.world.newId(),
      sender_id: from.id,
      sender_type: from.type,
      receiver_id: to.id,
      receiver_type: to.type,
      is_read: 0,
      is_withdraw: 0,
      has_action: 0,
      action_feedback: '',
      create_time,
    }
  }

  /** Sends a notice from the platform. Other areas use `notify` in `server/notify.ts`. */
  notify(account: number, content: string, location = '', create_time?: number) {
    const body = { msg_type: 'text', content, ext: location && JSON.stringify({ location }) }
    const message = this.message({ id: 0, type: NOTICES }, { id: account, type: STAFF }, body, create_time)
    this.addMessage(account, this.conversation(account, { id: 0, type: NOTICES }, 'system'), message).unread++
  }

  private addMessage(account: number, conversation: Conversation, message: Message, echo = message): Conversation {
    conversation.messages.push(message)
    conversation.removed = false
    this.emit(account, 'message', { type: 'message', ...echo })
    return conversation
  }

  /** Conversations on behalf of the store: not those with the platform or with colleagues. */
  business = (account: number) =>
    this.list(account).filter(
      ({ partner: { id, type } }) =>
        type !== NOTICES &&
        !(type === STAFF && this.world.account(id)?.shop_id === this.world.requireAccount(account).shop_id),
    )

  /** Transfers conversations to a colleague. The partners see them under the colleague's name. */
  transfer(ids: number[], to: number) {
    const successor = { id: to, type: STAFF }
    for (const [from, list] of this.lists) {
      const leaver = { id: from, type: STAFF }
      for (const { id, partner, messages } of list) {
        if (!ids.includes(id)) continue
        this.successors.set(from, to)
        for (const message of messages) {
          if (isSame(leaver, { id: message.sender_id, type: message.sender_type })) message.sender_id = to
          if (isSame(leaver, { id: message.receiver_id, type: message.receiver_type })) message.receiver_id = to
        }
        this.move(from, partner, to, partner)
        if (partner.type === STAFF) this.move(partner.id, leaver, partner.id, successor)
      }
    }
  }

  /** Moves a conversation, merging it with an existing one with the same partner. */
  private move(from: number, partner: Party, to: number, newPartner: Party) {
    const moved = this.list(from).find((other) => isSame(other.partner, partner))
    if (!moved) return
    const others = this.list(from).filter((other) => other !== moved)
    this.lists.set(from, others)
    const existing = this.list(to).find((other) => isSame(other.partner, newPartner))
    if (!existing) return void this.list(to).push({ ...moved, partner: newPartner })
    existing.messages = [...existing.messages, ...moved.messages].sort(
      (a, b) => a.create_time - b.create_time || a.id - b.id,
    )
    existing.unread += moved.unread
    existing.removed &&= moved.removed
    existing.consultant ||= moved.consultant
  }

  /** Marks the partner's messages as read, and sends the partner a read receipt. */
  read(reader: Party, partner: Party) {
    if (reader.type === STAFF) this.conversation(reader.id, partner).unread = 0
    if (partner.type !== STAFF) return
    // Messages to the reader's store are only in the reader's list.
    const [owner, other] = reader.type === STAFF ? [reader, partner] : [partner, reader]
    for (const message of this.conversation(owner.id, other).messages) {
      if (isSame(partner, { id: message.sender_id, type: message.sender_type })) message.is_read = 1
    }
    this.emit(partner.id, 'read', { type: 'read', sender_id: reader.id })
  }

  connectionsOf = (account: number) => [...this.connections].filter((connection) => connection.account === account)

  readAll(account: number, which: (conversation: Conversation) => boolean = () => true) {
    for (const conversation of this.list(account)) if (which(conversation)) conversation.unread = 0
  }

  private emit(account: number, event: string, payload: object) {
    for (const connection of this.connectionsOf(account)) connection.send(event, payload)
  }

  /** Signs an account out on all connected phones, with a message. */
  signOut(account: number, content: string) {
    for (const { token, imei, send } of this.connectionsOf(account)) {
      this.world.sessions.delete(token)
      send('logOut', { imei, content })
    }
  }

  follow(account: number, contact: Party, wanted: boolean) {
    const others = (this.followed.get(account) ?? []).filter((other) => !isSame(other, contact))
    this.followed.set(account, wanted ? [...others, contact] : others)
  }

  friendsOf = (account: number) => ({
    follow_total: this.followed.get(account)?.length ?? 0,
    fans_total: [...this.followed.keys()].filter((fan) => this.follows(fan, { id: account, type: STAFF })).length,
  })

  follows = (account: number, contact: Party) =>
    this.followed.get(account)?.some((other) => isSame(other, contact)) === true
}
