import type { Account } from '../../records'
import { DAY, MINUTE, nth } from '../../sample'
import { defineState } from '../../state'
import { dayOf } from '../../times'
import type { World } from '../../world'
import { appUsersOf } from '../user'

/** A customer's visit to an employee's business card. */
export interface CardVisit {
  id: number
  account_id: number
  shop_id: number
  /** Account in the customers' app. */
  user_id: number
  create_time: number
  sourceText: string
  /** Day on which the opened card was shared. */
  share_date: string
}

export const shareChannels = ['微信好友分享', '朋友圈', '名片海报', '门店活动', '推荐车型']

/** Newest first for each account. The boss's card has the most visits, some cards have none. */
export const cardVisitsOf = defineState((world): CardVisit[] => {
  const users = appUsersOf(world)
  return world.accounts
    .filter(({ name, shop_id }) => name && shop_id)
    .flatMap(({ id: account_id, shop_id }, at) =>
      Array.from({ length: at === 0 ? 57 : (at % 4) * 6 }, (_, index) => {
        const create_time = world.now() - Math.round(index ** 1.7 * 24 * MINUTE) - 11 * MINUTE
        return {
          id: 880_000 + at * 100 - index,
          account_id,
          shop_id,
          // Some visitors return.
          user_id: nth(users, at * 5 + (index % 7 === 6 ? index - 4 : index)).id,
          create_time,
          sourceText: nth(shareChannels, index * 2 + at),
          share_date: dayOf(create_time - (index % 3 === 2 ? DAY : 0)),
        }
      }),
    )
})

/** Visits since the account joined its current store. Earlier visitors are customers of another store. */
export const visitsTo = (world: World, { id, shop_id }: Account) =>
  cardVisitsOf(world).filter((visit) => visit.account_id === id && visit.shop_id === shop_id)
