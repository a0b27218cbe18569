import { fail, ok, paged, type Area } from '../../calls'
import { Fields } from '../../fields'
import { bossOf, notify } from '../../notify'
import { orderPage, tradePage } from '../../pages'
import type { Account } from '../../records'
import { defineState } from '../../state'
import type { World } from '../../world'
import { departmentOf } from './departments'
import { firstOwner } from './firstOwners'
import { isBoss } from './rules'
import { registerTransferable } from './transfers'

export type ApplicationType =
  'user_order_audit' | 'user_order_commission' | 'guarantee_pay' | 'permission_application' | 'staff_register'

const PENDING = 0
const APPROVED = 1
const REFUSED = -1

export interface Application {
  id: number
  shop_id: number
  type: ApplicationType
  relation_id: number
  sub_account_id: number
  status: -1 | 0 | 1
  title: string
  content: string
  /** Submitted data as JSON. */
  param: string
  refuse_reason: string
  create_time: number
  update_time: number
  /** Id of the resulting order; 0 if there is none. */
  user_order_id: number
  /** The customer's owner before the approval, which can change it. */
  owner_id?: number
}

/** How an area handles its requests. Returned strings are error messages. */
interface ApplicationRules {
  /** Returns the text for the boss. */
  describe?: (request: {
    account: Account
    relation_id: number
    param: Fields
  }) => Pick<Application, 'content'> | string
  /** `param` is the boss's input. */
  agree?: (application: Application, param: Fields) => string | void
  refuse?: (application: Application) => string | void
  /** Additional fields for the response, such as the order. */
  more?: (application: Application) => object
}

/**
 * Rules by type of request. Each area adds its own in its `calls`.
 *
 * @example
 * applicationRules(world).set('guarantee_pay', { agree: ({ relation_id }) => payDeposit(relation_id) })
 */
export const applicationRules = defineState(() => new Map<ApplicationType, ApplicationRules>())

const titles: Record<ApplicationType, string> = {
  user_order_audit: '同事客户订单申请',
  user_order_commission: '合伙人返佣申请',
  guarantee_pay: '担保定金支付申请',
  permission_application: '权限申请',
  staff_register: '员工注册申请',
}

/** Requests about the applicant. All others are about customers and trades, and pass to a successor. */
const personal: ApplicationType[] = ['permission_application', 'staff_register']

/** Newest first. */
export const applicationsOf = defineState((): Application[] => [])

const BACKLOG = '/pages/usedcar/workBacklog/workBacklog'

/** Page on which an applicant continues after the approval. */
const pageAfterApproval: Partial<Record<ApplicationType, (application: Application) => string>> = {
  user_order_audit: ({ user_order_id }) => orderPage(user_order_id),
  user_order_commission: ({ relation_id }) => orderPage(relation_id),
  guarantee_pay: ({ relation_id }) => tradePage.buyer(relation_id),
  staff_register: () => '/pages/main/mine/mine',
}

/** Adds a request without notifying the boss, as for sample data. See `submitApplication`. */
export function addApplication(
  world: World,
  request: Pick<Application, 'shop_id' | 'type' | 'relation_id' | 'sub_account_id'> & Partial<Application>,
): Application {
  const now = world.now()
  const application = {
    id: world.newId(),
    status: PENDING,
    title: titles[request.type],
    content: '',
    param: '{}',
    refuse_reason: '',
    create_time: now,
    update_time: request.create_time ?? now,
    user_order_id: 0,
    ...request,
  } satisfies Application
  const all = applicationsOf(world)
  const place = all.findIndex(({ update_time }) => update_time <= application.update_time)
  all.splice(place < 0 ? all.length : place, 0, application)
  return application
}

/**
 * Approves or refuses a request, also if the decision was made elsewhere, such as by paying. Repeating a decision has
 * no effect. Returns an error message if it isn't possible.
 */
export function decide(world: World, application: Application, verdict: 'agree' | 'refuse', given: Fields) {
  const status = verdict === 'agree' ? APPROVED : REFUSED
  if (application.status === status) return
  if (application.status !== PENDING) return '该申请已处理'
  const rules = applicationRules(world).get(application.type)
  const error = verdict === 'agree' ? rules?.agree?.(application, given.record('param')) : rules?.refuse?.(application)
  if (error) return error
  const refuse_reason = verdict === 'agree' ? '' : given.text('reason')
  Object.assign(application, { status, refuse_reason, update_time: world.now() })
  const all = applicationsOf(world)
  all.unshift(...all.splice(all.indexOf(application), 1))
  const [message, page] =
    verdict === 'agree'
      ? ['已同意', pageAfterApproval[application.type]?.(application) ?? `${BACKLOG}?current=1`]
      : [`被拒绝${refuse_reason && `：${refuse_reason}`}`, `${BACKLOG}?current=2`]
  notify(world, application.sub_account_id, `您的${application.title}${message}`, page)
}

/** Adds a request and notifies the boss. */
export function submitApplication(world: World, request: Parameters<typeof addApplication>[1]) {
  const application = addApplication(world, request)
  notify(world, bossOf(world, request.shop_id), application.content, BACKLOG)
  return application
}

export const pendingRequest = (world: World, type: ApplicationType, relation_id: number) =>
  applicationsOf(world).find((one) => one.type === type && one.relation_id === relation_id && one.status === PENDING)

/** Removes a request that is no longer needed. */
export function withdraw(world: World, type: ApplicationType, relation_id: number) {
  const all = applicationsOf(world)
  const request = pendingRequest(world, type, relation_id)
  if (request) all.splice(all.indexOf(request), 1)
}

export function withdrawAll(world: World, { id }: Account) {
  const all = applicationsOf(world)
  for (const request of all.filter(({ sub_account_id, status }) => sub_account_id === id && status === PENDING))
    all.splice(all.indexOf(request), 1)
}

export const paramOf = ({ param }: Application) => new Fields(JSON.parse(param))

/** The text begins with the first applicant's name. After a handover, that name is replaced by the successor's. */
function contentOf(world: World, application: Application, { name }: Account) {
  const { content } = application
  const first = world.requireAccount(firstOwner(world, application)).name
  return first && content.startsWith(first) ? name + content.slice(first.length) : content
}

function applicationRecord(world: World, application: Application) {
  const applicant = world.requireAccount(application.sub_account_id)
  return {
    ...application,
    content: contentOf(world, application, applicant),
    subAccount: { id: applicant.id, name: applicant.name, department: departmentOf(world, applicant) },
    ...applicationRules(world).get(application.type)?.more?.(application),
  }
}

/** Number of pending requests: the whole store's for its boss, their own for others. */
export const pendingFor = (world: World, account: Account) =>
  applicationsOf(world).filter(
    ({ status, shop_id, sub_account_id }) =>
      status === PENDING && (isBoss(account) ? shop_id === account.shop_id : sub_account_id === account.id),
  ).length

export function toDoPage(world: World, account: Account, query: Fields, whose: 'store' | 'own') {
  const rows = applicationsOf(world).filter(
    ({ shop_id, sub_account_id, status }) =>
      status === query.number('status') &&
      (whose === 'store' ? shop_id === account.shop_id : sub_account_id === account.id),
  )
  const { data, total } = paged(rows, query)
  return ok({ data: data.map((application) => applicationRecord(world, application)), total })
}

export const calls: Area = (app, world) => {
  const applications = applicationsOf(world)
  registerTransferable(world, {
    rows: () => applications.filter(({ type }) => !personal.includes(type)),
    owner: 'sub_account_id',
  })

  const visibleTo = (account: Account) =>
    applications.filter(({ shop_id, sub_account_id }) =>
      isBoss(account) ? shop_id === account.shop_id : sub_account_id === account.id,
    )

  app.post('subAccount/businessApply', ({ account, body }) => {
    // `staff_register` requests are added by the registration itself.
    const type = Object.keys(titles).find((known): known is ApplicationType => known === body.text('type'))
    if (!type || type === 'staff_register') return fail('申请类型不正确')
    const relation_id = body.number('relationID')
    const param = body.record('param')
    const described = applicationRules(world).get(type)?.describe?.({ account, relation_id, param })
    if (typeof described === 'string') return fail(described)
    const { id: sub_account_id, shop_id } = account
    const content = `${account.name}提交了${titles[type]}`
    const request = { type, relation_id, sub_account_id, shop_id, content, ...described }
    const { id } = submitApplication(world, { ...request, param: JSON.stringify(param.all) })
    return ok({ id }, '申请已提交，请等待店总审核')
  })

  app.post('subAccount/businessHasApply', ({ account, body }) => {
    const isSame = (one: Application) =>
      one.shop_id === account.shop_id &&
      one.type === body.text('type') &&
      one.status === PENDING &&
      paramOf(one).text('phone') === body.text('phone')
    return ok({ applyCount: `${applications.filter(isSame).length}` })
  })

  app.get('subAccount/applyInfo', ({ account, query }) => {
    const found = query.has('id')
      ? visibleTo(account).find(({ id }) => id === query.number('id'))
      : visibleTo(account).find(
          ({ type, relation_id }) => type === query.text('type') && relation_id === query.number('relationID'),
        )
    if (found) return ok(applicationRecord(world, found))
    return query.has('id') ? fail('没有找到该申请') : ok({})
  })

  for (const [path, verdict, done] of [
    ['subAccount/agreeBusinessApply', 'agree', '已同意'],
    ['subAccount/refuseBusinessApply', 'refuse', '已拒绝'],
  ] as const) {
    app.post(path, ({ account, body }) => {
      const application = visibleTo(account).find(({ id }) => id === body.number('id'))
      if (!isBoss(account)) return fail('只有店总可以审批')
      if (!application) return fail('没有找到该申请')
      const error = decide(world, application, verdict, body)
      return error ? fail(error) : ok(null, done)
    })
  }
}
