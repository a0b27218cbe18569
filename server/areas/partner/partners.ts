import { phoneOf } from '../../people'
import type { Account } from '../../records'
import { DAY, nth } from '../../sample'
import { defineState } from '../../state'
import type { World } from '../../world'

/** A person who refers customers to the store, for a rebate when they buy. */
export interface Partner {
  id: number
  shop_id: number
  username: string
  avatar_image: string
  phone: string
  level_id: number
  honorific_title: string
  wechat_num: string
  gender: number
  birth: string
  occupation: string
  createtime: number
  /** The salesperson in charge. */
  sub_account_id: number
  become_partner_time: number
}

/** Levels with their minimum rebate in yuan. */
export const levels = [
  { id: 1, name: '白银', min_commission: 500 },
  { id: 2, name: '黄金', min_commission: 550 },
  { id: 3, name: '铂金', min_commission: 600 },
  { id: 4, name: '钻石', min_commission: 700 },
]

const names = [
  ...'周启航 李若溪 韩冬梅 杨帆 许知远 秦小满 吕思齐 孔令仪 爱车的老周 溪边小鹿 邱明远 韦佳琪'.split(' '),
  ...'阿楠 晚风与海 城北修车铺 林间小筑 何姐推荐好车 唐果 老冯说车 橙子妈妈 山野自驾 方圆 小满不晚'.split(' '),
  ...['西湖边跑步的陈老师和他的旧单车', '北岸', '木子', '一路向南'],
]
/** Number of partners with referrals. The later ones have none yet. */
const ACTIVE_COUNT = 18
const faces: Record<string, string> = {
  李若溪: 'liang',
  溪边小鹿: 'tree',
  爱车的老周: 'song',
  晚风与海: 'sea',
  橙子妈妈: 'zhou',
  山野自驾: 'hill',
  北岸: 'night',
}
const occupations = ['保险代理人', '', '健身教练', '房产经纪人', '', '中学老师', '网约车司机']

export const partnersOf = defineState((world: World): Partner[] => {
  const { shop_id } = world.requireAccount(phoneOf.boss)
  /** Only these three have partners, so that all other employees can leave without a handover. */
  const [boss, manager, seller] = [phoneOf.boss, phoneOf.manager, phoneOf.salesperson].map(
    (phone) => world.requireAccount(phone).id,
  )
  const owners = [boss, seller, boss, seller, boss, seller, manager].map(Number)
  return names.map((username, index) => {
    const become_partner_time = Math.floor(world.now() - (1 + 0.6 * (names.length - 1 - index) ** 2) * DAY)
    const isKnown = index % 3 !== 2
    const face = faces[username]
    return {
      id: 90001 + index,
      shop_id,
      username,
      avatar_image: face ? `/static/sample/faces/${face}.png` : '',
      phone: `137000020${10 + index}`,
      level_id: nth(levels, index).id,
      honorific_title: isKnown && index < 8 ? username : '',
      wechat_num: isKnown ? `partner_${1010 + index}` : '',
      gender: isKnown ? 1 + (index % 2) : 0,
      birth: isKnown ? `${1978 + index}-0${1 + (index % 9)}-1${index % 10}` : '',
      occupation: nth(occupations, index),
      createtime: become_partner_time - (20 + index * 3) * DAY,
      sub_account_id: nth(owners, index),
      become_partner_time,
    }
  })
})

export const partnerWith = (world: World, { shop_id }: Account, id: number) =>
  partnersOf(world).find((partner) => partner.id === id && partner.shop_id === shop_id)

/**
 * New users of the customers' app since the sample data was created, with the partner who referred them; 0 for none.
 */
export const newcomersOf = defineState(() => new Map<number, number>())

/** The partner who referred a user of the sample data; 0 for most. The first partners have the most referrals. */
function sampleReferrer(world: World, userID: number): number {
  const place = Math.floor(ACTIVE_COUNT * (((userID * 37) % 100) / 100) ** 2)
  return userID % 3 === 1 ? nth(partnersOf(world), place).id : 0
}

/** The partner who referred a store's customer; 0 for none. Partners of other stores don't count. */
export function referrerOf(world: World, { shop_id, user_id }: { shop_id: number; user_id: number }): number {
  const id = newcomersOf(world).get(user_id) ?? sampleReferrer(world, user_id)
  return partnersOf(world).some((partner) => partner.id === id && partner.shop_id === shop_id) ? id : 0
}

/** The partner that a customer's record names; 0 if none or several have this name. */
export function partnerNamedBy(world: World, { shop_id, recommender }: { shop_id: number; recommender: string }) {
  const named = partnersOf(world).filter(
    ({ shop_id: shop, username, honorific_title }) =>
      shop === shop_id && [username, honorific_title].includes(recommender),
  )
  return recommender && named.length === 1 ? (named[0]?.id ?? 0) : 0
}

export const levelOf = ({ level_id }: Partner) => levels.find(({ id }) => id === level_id)
