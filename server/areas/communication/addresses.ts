import { ok, type Area } from '../../calls'
import { customersOf } from '../customer/sample'
import { peersOf } from '../shop/owners'
import { CUSTOMER, STAFF, type Party } from './chats'
import { agentsOf, chatsOf } from './conversations'

/** The address book: possible chat partners by kind. */
export const calls: Area = (app, world) => {
  const chats = chatsOf(world)

  app.get('communication/addressList', ({ account, query }) => {
    const keyword = query.text('keyword').trim()
    const entry = (party: Party) => {
      const { id, type, name, head_image } = chats.contact(party)
      return {
        id: id * 10 + type,
        contacts_id: id,
        contacts_type: type,
        contacts_name: name,
        contacts_head_image: head_image,
      }
    }
    const peers = (is_resource: 0 | 1) =>
      peersOf(world, account)
        .filter(({ shop_id }) => world.store(shop_id)?.is_resource === is_resource)
        .map(({ id }) => entry({ id, type: STAFF }))
    const list = {
      agent: agentsOf(world, account.id).map(entry),
      dealer: peers(0),
      resource: peers(1),
      user: customersOf(world)
        .filter(({ user_id, sub_account_id }) => user_id && sub_account_id === account.id)
        .map(({ user_id, customer_name }) => ({
          ...entry({ id: user_id, type: CUSTOMER }),
          contacts_name: customer_name,
        })),
    }
    const found = Object.entries(list).map(([kind, entries]) => {
      const known = new Map(entries.map((one) => [one.id, one]))
      return [kind, [...known.values()].filter(({ contacts_name }) => contacts_name.includes(keyword))]
    })
    return ok({ list: Object.fromEntries(found) })
  })
}
