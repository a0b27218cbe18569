import { fail, ok, type Area } from '../../calls'
import { accountField, reasonField } from '../../common-events'
import { Fields } from '../../fields'
import { phoneOf } from '../../people'
import { SALESPERSON } from '../../positions'
import type { Account } from '../../records'
import { defineState } from '../../state'
import type { World } from '../../world'
import {
  addApplication,
  submitApplication,
  applicationRules,
  decide,
  pendingRequest,
  withdraw,
} from '../subAccount/applications'
import { departmentsOf } from '../subAccount/departments'
import { addToStore, isAssignable } from '../subAccount/positions'
import { isBoss } from '../subAccount/rules'

interface JoinRequest {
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

  constructor(private readonly world: World) {}

  of = ({ id }: Account) => this.all.find(({ account_id }) => account_id === id)

  /** Also adds the request to the boss's to-do list. `submitApplication` notifies the boss, `addApplication` doesn't. */
  add(
    { id: account_id }: Account,
    shop_id: number,
    { name, head_image }: { name: string; head_image: string },
    submit = submitApplication,
  ) {
    const create_time = this.world.now()
    const request = { account_id, shop_id, name, head_image, status: 'waiting', reason: '', create_time } as const
    this.all.push({ id: this.world.newId(), ...request })
    submit(this.world, {
      type: 'staff_register',
      shop_id,
      relation_id: account_id,
      sub_account_id: account_id,
      content: `${name}（${this.world.requireAccount(account_id).phone}）申请加入门店`,
    })
  }

  forget = ({ id }: Account) => (this.all = this.all.filter(({ account_id }) => account_id !== id))

  drop(account: Account) {
    this.forget(account)
    withdraw(this.world, 'staff_register', account.id)
  }

  answer(
    who: number | string,
    verdict: 'pass' | 'reject',
    reason = '',
    { position_id = SALESPERSON, department_id = 0 } = {},
  ) {
    const account = this.world.requireAccount(who)
    const request = this.of(account)
    if (!request) throw new Error('该账号没有入店申请')
    if (verdict === 'reject') Object.assign(request, { status: 'refused', reason: reason || '门店暂不招人' })
    else {
      this.forget(account)
      Object.assign(account, { name: request.name, head_image: request.head_image })
      addToStore(this.world, account, request.shop_id, position_id, department_id)
    }
    const application = pendingRequest(this.world, 'staff_register', account.id)
    if (application) decide(this.world, application, verdict === 'pass' ? 'agree' : 'refuse', new Fields({ reason }))
  }
}

export const joinRequestsOf = defineState((world) => {
  const requests = new JoinRequests(world)
  const { shop_id } = world.requireAccount(phoneOf.boss)
  for (const phone of [phoneOf.applicant, phoneOf.otherApplicant]) {
    const account = world.requireAccount(phone)
    requests.add(account, shop_id, account, addApplication)
  }
  requests.answer(phoneOf.otherApplicant, 'reject', '暂时没有空缺岗位')
  return requests
})

/** Accepts or rejects a request to join a store, as its boss would. */
export const admit = (world: World, ...answer: Parameters<JoinRequests['answer']>) =>
  joinRequestsOf(world).answer(...answer)

const PASS = 1

export const calls: Area = (app, world) => {
  const requests = joinRequestsOf(world)

  applicationRules(world).set('staff_register', {
    agree({ relation_id }) {
      const applicant = world.account(relation_id)
      if (applicant && requests.of(applicant)) return '请先为该员工选择部门和职位'
    },
    refuse({ relation_id }) {
      const request = requests.all.find(({ account_id }) => account_id === relation_id)
      if (request) request.status = 'refused'
    },
  })

  app.post('auth/audit', ({ account, body }) => {
    const request = requests.all.find(({ account_id }) => account_id === body.number('id'))
    if (!isBoss(account) || request?.shop_id !== account.shop_id) return fail('没有找到该申请')
    if (request.status !== 'waiting') return fail('该申请已处理')
    const [position_id, department_id] = [body.number('position_id'), body.number('department_id')]
    if (body.number('operate') !== PASS) {
      requests.answer(request.account_id, 'reject', body.text('reason'))
      return ok(null, '已拒绝')
    }
    if (!departmentsOf(world).some(({ id, shop_id }) => id === department_id && shop_id === account.shop_id))
      return fail('请选择所属部门')
    if (!isAssignable(position_id)) return fail('请选择员工职位')
    requests.answer(request.account_id, 'pass', '', { position_id, department_id })
    return ok(null, '已同意')
  })

  world.simulatedEvents.push({
    name: 'admit',
    label: '店总处理入店申请',
    fields: [accountField, { name: 'verdict', label: '结果', choices: { pass: '同意', reject: '拒绝' } }, reasonField],
    run: (input) =>
      admit(world, input.text('account'), input.choice('verdict', ['pass', 'reject']), input.text('reason')),
  })
}
