import type { Area } from '../../calls'
import { accountField } from '../../common-events'
import type { EventField } from '../../events'
import type { Fields } from '../../fields'
import { CUSTOMER, STAFF, STORE, type Contact, type Cut, type Party } from './chats'
import { chatsOf, sampleMessages } from './conversations'

const cuts: Record<Cut, string> = {
  close: '服务器关闭',
  drop: '连接断开',
  silent: '无声中断（两端都不知道）',
}

const labels = Object.fromEntries(Object.entries(sampleMessages).map(([kind, [label]]) => [kind, label]))

/** Chat events at /world: messages and receipts from partners, lost connections, sign-outs by the platform. */
export const calls: Area = (_app, world) => {
  const chats = chatsOf(world)
  /** All possible partners. New ones can join at any time. */
  const known = (): Contact[] => [
    ...chats.customers,
    ...world.stores.filter(({ manager_id }) => manager_id).map(({ id }) => chats.contact({ id, type: STORE })),
    ...world.accounts.filter(({ shop_id }) => shop_id).map(({ id }) => chats.contact({ id, type: STAFF })),
    ...chats.users.map(({ id }) => chats.contact({ id, type: CUSTOMER })),
  ]
  const keyOf = ({ id, type }: Party) => `${type} ${id}`
  const partner: EventField = {
    name: 'partner',
    label: '对方',
    get choices() {
      return Object.fromEntries(known().map((one) => [keyOf(one), one.name]))
    },
  }

  const accountIn = (input: Fields): Party => ({ id: world.requireAccount(input.text('account')).id, type: STAFF })
  const partnerIn = (input: Fields): Party => {
    const wanted = input.text('partner')
    const found = known().find((one) => keyOf(one) === wanted || one.name === wanted)
    if (!found) throw new Error('没有这个联系人')
    return found
  }
  const connections = (input: Fields) => {
    const open = chats.connectionsOf(accountIn(input).id)
    if (open.length === 0) throw new Error('该账号没有连接聊天')
    return open
  }

  world.simulatedEvents.push(
    {
      name: 'writeChat',
      label: '客户或同行发来消息',
      fields: [
        accountField,
        partner,
        { name: 'kind', label: '类型', choices: { text: '文字', ...labels } },
        { name: 'text', label: '文字' },
      ],
      run(input) {
        const body = sampleMessages[input.text('kind')]?.[1] ?? {
          msg_type: 'text',
          content: input.text('text') || '您好',
        }
        chats.write(partnerIn(input), accountIn(input), body)
      },
    },
    {
      name: 'readChat',
      label: '对方已读',
      fields: [accountField, partner],
      run: (input) => chats.read(partnerIn(input), accountIn(input)),
    },
    {
      name: 'signOutPhone',
      label: '平台让手机退出登录',
      fields: [accountField, { name: 'content', label: '提示' }],
      run(input) {
        connections(input)
        chats.signOut(accountIn(input).id, input.text('content') || '您的账号已在其他设备登录')
      },
    },
    {
      name: 'cutChat',
      label: '聊天连接中断',
      fields: [accountField, { name: 'how', label: '方式', choices: cuts }],
      run(input) {
        const how = input.choice('how', ['close', 'drop', 'silent'])
        for (const connection of connections(input)) connection.cut(how)
      },
    },
  )
}
