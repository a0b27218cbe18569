import { MANAGER, SALESPERSON, SUPERVISOR } from './positions'
import type { Account, Store } from './records'

/** The other staff of the sample store by department, usually with the head first. */
const colleagues: [department_id: number, names: string][] = [
  [1, '周予安 宋清和 梁书远 韩知微 冯一帆'],
  [2, '许南枝 邓子昂 曹若溪 彭景行'],
  [3, '蒋闻笙 蔡明远 余思齐 杜星阑 叶知秋'],
  [4, '程以沫 魏长安 薛半夏 田小野'],
  [5, '丁又青 姜云舒 范成蹊'],
]

/** Individual profile pictures. All others get one of the numbered ones. */
const chosen = new Map([
  ['周予安', 'zhou'],
  ['梁书远', 'liang'],
  ['许南枝', 'tree'],
  ['程以沫', 'night'],
])

export const departmentNames = ['新车销售一部', '新车销售二部', '二手车部', '网络营销部', '客户服务部', '行政财务部']

/** Phone numbers start at 13800000101. */
export function hire(store: Store, person: (phone: string, name: string, shop: Store, more: Partial<Account>) => void) {
  let phone = 13800000100
  let pictures = 3
  for (const [department_id, names] of colleagues) {
    for (const [index, name] of names.split(' ').entries()) {
      // The first department already has a head, the sales manager.
      const leads = index === 0 && department_id > 1
      const position_id = leads ? (department_id === 3 ? MANAGER : SUPERVISOR) : SALESPERSON
      person(`${++phone}`, name, store, {
        position_id,
        department_id,
        head_image: `/static/sample/faces/${chosen.get(name) ?? `staff-${pictures++}`}.png`,
        department_ids: leads ? [department_id] : [],
      })
    }
  }
}
