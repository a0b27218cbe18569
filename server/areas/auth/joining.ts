import type { Area } from '../../calls'
import { accountField, reasonField } from '../../outside'
import { part } from '../../part'
import { SALESPERSON } from '../../people'
import type { Account } from '../../records'
import type { World } from '../../world'

export interface JoinRequest {
  id: number
  account_id: number
  shop_id: number
  name: string
  head_image: string
  status: 'waiting' | 'refused'
  reason: string
  create_time: number
}

class JoinRequests {
  all: JoinRequest[] = []

  /** What an account last asked for. */
  of = ({ id }: Account) => this.all.find(({ account_id }) => account_id === id)

  drop(account: Account) {
    this.all = this.all.filter(({ account_id }) => account_id !== account.id)
  }
}

/** Who asked which store to take him in. */
export const joinRequestsOf = part((world) => {
  const requests = new JoinRequests()
  for (const [phone, status, reason] of [
    ['13800000046', 'waiting', ''],
    ['13800000047', 'refused', '暂时没有空缺岗位'],
  ] as const) {
    const { id, name } = world.known(phone)
    requests.all.push({
      id: world.newId(),
      account_id: id,
      shop_id: world.known('13800000026').shop_id,
      name,
      head_image: '',
      status,
      reason,
      create_time: world.now() - 86400,
    })
  }
  return requests
})

/** The boss of a store answers somebody who asked to join it. */
export function admit(world: World, who: number | string, verdict: 'pass' | 'reject', reason = '') {
  const account = world.known(who)
  const requests = joinRequestsOf(world)
  const request = requests.of(account)
  if (!request) throw new Error('该账号没有入店申请')
  if (verdict === 'reject') {
    Object.assign(request, { status: 'refused', reason: reason || '门店暂不招人' })
    return
  }
  requests.drop(account)
  const { shop_id, name, head_image } = request
  Object.assign(account, { shop_id, name, head_image, position_id: SALESPERSON, auth_ids: [3, 5] })
}

export const calls: Area = (_app, world) => {
  world.outside.push({
    name: 'admit',
    label: '店总处理入店申请',
    fields: [accountField, { name: 'verdict', label: '结果', choices: { pass: '同意', reject: '拒绝' } }, reasonField],
    run: (input) =>
      admit(world, input.text('account'), input.choice('verdict', ['pass', 'reject']), input.text('reason')),
  })
}
