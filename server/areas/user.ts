import type { AppUser } from '../records'
import { nth } from '../sample'
import { defineState } from '../state'
import type { World } from '../world'
import { chatsOf } from './communication/conversations'
import { customersOf } from './customer/sample'

const regions = ['浙江省 杭州市', '浙江省 嘉兴市', '江苏省 苏州市', '上海市 上海市', '浙江省 绍兴市']
const newcomers = '叶初晴 程一舟 夏书意 陆清越 江小满 白予安'.split(' ')

/** Users of the customers' app. Some of them aren't customers of a store yet. */
export const appUsersOf = defineState((world: World): AppUser[] => {
  const known = customersOf(world).filter(({ user_id }) => user_id > 0)
  const people = [
    ...known.map(({ user_id, customer_name, phone }) => ({ id: user_id, username: customer_name, phone })),
    ...newcomers.map((username, index) => ({ id: 71001 + index, username, phone: `1390000${2001 + index}` })),
  ]
  const users = people.map((person, index) => ({ ...person, avatar_image: '', reg_region: nth(regions, index) }))
  chatsOf(world).users = users
  return users
})
