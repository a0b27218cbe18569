import { fail, ok, paged, type Area } from '../calls'
import { isRecord } from '../fields'
import { phoneOf } from '../people'
import type { Account } from '../records'
import { DAY, nth } from '../sample'
import { defineState } from '../state'
import type { World } from '../world'
import { CUSTOMER, STAFF, type Party } from './communication/chats'
import { agentsOf, chatsOf } from './communication/conversations'
import { customersOf } from './customer/sample'
import { peersOf } from './shop/owners'
import { registerTransferable } from './subAccount/transfers'

interface Receiver {
  uid: number
  name: string
  type: string
  head_image: string
  contacts_type: number
}

interface MassMessage {
  id: number
  account_id: number
  content: string
  img_collection: string[]
  create_time: number
  detail: Receiver[]
}

const texts = [
  '周末两天店里有到店礼，置换旧车再补贴 3000 元，欢迎带家人来试驾。',
  '新到一批现车，手续三天办完，需要的朋友可以直接回复我。',
  '国庆期间售后照常营业，保养请提前一天预约。',
  '本月最后一周，行川全系现车优惠，价格到月底为止。',
]

/** Possible receivers of mass messages, by kind. */
function contacts(world: World, account: Account): Record<string, Receiver[]> {
  const chats = chatsOf(world)
  const receiver = (type: string) => (party: Party) => {
    const { id, name, head_image } = chats.contact(party)
    return { uid: id, name, type, head_image, contacts_type: party.type }
  }
  const own = customersOf(world).filter(({ sub_account_id, user_id }) => sub_account_id === account.id && user_id)
  const staff = world.accounts.filter(({ id, shop_id }) => shop_id === account.shop_id && id !== account.id)
  return {
    customer: own.map(({ user_id, customer_name: name }) => ({
      ...receiver('customer')({ id: user_id, type: CUSTOMER }),
      name,
    })),
    agent: agentsOf(world, account.id).map(receiver('agent')),
    peer: peersOf(world, account).map(({ id }) => receiver('peer')({ id, type: STAFF })),
    colleague: staff.map(({ id }) => receiver('colleague')({ id, type: STAFF })),
  }
}

/** Newest first. */
export const massMessagesOf = defineState((world): MassMessage[] => {
  const boss = world.requireAccount(phoneOf.boss)
  const groups = Object.values(contacts(world, boss)).filter((people) => people.length > 0)
  return Array.from({ length: 24 }, (_, index) => ({
    id: 700 - index,
    account_id: boss.id,
    content: nth(texts, index),
    img_collection: index % 3 ? [] : ['/static/sample/cars/sedan-white.png', '/static/sample/cars/suv-blue.png'],
    create_time: world.now() - index * 3 * DAY,
    detail: nth(groups, index).slice(0, 2 + (index % 6)),
  }))
})

/** Sends a stored message to all receivers. The app requests this over the chat connection. */
export function deliver(world: World, self: Party, id: number) {
  const message = massMessagesOf(world).find((one) => one.id === id && one.account_id === self.id)
  if (!message) return
  const chats = chatsOf(world)
  for (const { uid, contacts_type } of message.detail) {
    const partner = { id: uid, type: contacts_type }
    chats.write(self, partner, { msg_type: 'text', content: message.content })
    for (const url of message.img_collection) {
      chats.write(self, partner, { msg_type: 'image', content: '[图片]', ext: JSON.stringify({ url }) })
    }
  }
}

export const calls: Area = (app, world) => {
  const messages = massMessagesOf(world)
  registerTransferable(world, { rows: () => messages, owner: 'account_id' })

  const ownMessage = (account: number, id: number) =>
    messages.find((one) => one.id === id && one.account_id === account)

  app.get('batchsend', ({ account, query }) => {
    const kind = query.text('type')
    const found = messages.filter(
      ({ account_id, detail }) => account_id === account.id && (!kind || detail.some(({ type }) => type === kind)),
    )
    return ok(paged(found, query))
  })

  app.get('batchsend/detail', ({ account, query }) => {
    const message = ownMessage(account.id, query.number('id'))
    return message ? ok(message) : fail('消息不存在')
  })

  app.get('batchsend/contactList', ({ account, query }) => {
    const keyword = query.text('keyword').trim()
    const groups = Object.entries(contacts(world, account)).map(([kind, people]) => [
      kind,
      people
        .filter(({ name }) => name.includes(keyword))
        .map(({ uid, name, head_image, contacts_type }) => ({ id: uid, name, head_image, contacts_type })),
    ])
    return ok(Object.fromEntries(groups))
  })

  app.post('batchsend', ({ account, body }) => {
    const allowed = contacts(world, account)
    const detail = body.list('to').flatMap((sent) => {
      const known = isRecord(sent) ? allowed[String(sent.type)] : undefined
      return known?.find(({ uid }) => isRecord(sent) && uid === Number(sent.uid)) ?? []
    })
    if (!body.text('content').trim()) return fail('请输入内容')
    if (detail.length === 0) return fail('请选择联系人')
    const message = {
      id: world.newId(),
      account_id: account.id,
      content: body.text('content'),
      img_collection: body.texts('img_path'),
      create_time: world.now(),
      detail,
    }
    messages.unshift(message)
    return ok({ id: message.id })
  })

  app.delete('batchsend/delete', ({ account, query }) => {
    const message = ownMessage(account.id, query.number('id'))
    if (!message) return fail('消息不存在')
    messages.splice(messages.indexOf(message), 1)
    return ok([])
  })
}
