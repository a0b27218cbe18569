import { ok, refuse, type Area } from '../../calls'
import { part } from '../../part'
import type { Account } from '../../records'
import { DAY, nth } from '../../sample'
import type { World } from '../../world'

/** Somebody who brings customers to a store and earns a rebate when they buy. */
export interface Partner {
  id: number
  shop_id: number
  username: string
  phone: string
  level_id: number
  /** Who has won him for the store, and when. */
  sub_account_id: number
  become_partner_time: number
}

/** Each grade has its smallest rebate, in yuan. */
export const levels = [
  { id: 1, name: '白银', min_commission: 500 },
  { id: 2, name: '黄金', min_commission: 550 },
  { id: 3, name: '铂金', min_commission: 600 },
  { id: 4, name: '钻石', min_commission: 700 },
]

const names = ['周启航', '李若溪', '韩冬梅', '杨帆', '许知远', '秦小满', '吕思齐', '孔令仪']

export const partnersOf = part((world: World): Partner[] => {
  const { shop_id } = world.known('13800000026')
  const staff = world.accounts.filter((account) => account.shop_id === shop_id)
  return names.map((username, index) => ({
    id: 90001 + index,
    shop_id,
    username,
    phone: `137000020${10 + index}`,
    level_id: nth(levels, index).id,
    sub_account_id: nth(staff, index * 2).id,
    become_partner_time: world.now() - (index + 1) * 20 * DAY,
  }))
})

export const partnerWith = (world: World, { shop_id }: Account, id: number) =>
  partnersOf(world).find((partner) => partner.id === id && partner.shop_id === shop_id)

/** Who brought a user of the customers' app there; 0 for most. */
export const partnerBehind = (world: World, userID: number) =>
  userID % 3 === 1 ? nth(partnersOf(world), userID).id : 0

export const levelOf = ({ level_id }: Partner) => levels.find(({ id }) => id === level_id)

export const calls: Area = (app, world) => {
  app.get('partner/info', ({ account, query }) => {
    const partner = partnerWith(world, account, query.number('id'))
    if (!partner) return refuse('没有找到该合伙人')
    return ok({ ...partner, level: levelOf(partner), avatar_image: '' })
  })
}
