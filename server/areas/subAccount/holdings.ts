import { rights } from '../../../src/model/rights'
import { ok, refuse, type Area } from '../../calls'
import { notify } from '../../notify'
import { part } from '../../part'
import type { Account } from '../../records'
import type { World } from '../../world'
import { colleague } from '../customer/staff'
import { keepOwner } from './firstOwners'
import { isBoss, manages, managesPerson } from './rules'

type Told = [what: string, page: string]

interface Holding {
  /** The app's name for this kind of record when it transfers a single one. */
  type?: string
  held: (by: Account) => { id: number; isOpen: boolean }[]
  /** The store's records without an owner. */
  free: (store: number) => number[]
  counts?: 'orderNum' | 'partnerNum'
  told?: (id: number) => Told | undefined
  give: (ids: number[], to: Account) => void
}

/** Records without an owner field are added here directly. */
export const holdingsOf = part((): Holding[] => [])

/**
 * Registers records that belong to an employee and can be transferred to a colleague. Each area does this in its
 * `calls`. Rows that are `open` and count as orders or partners prevent their owner from leaving.
 *
 * @example
 * handsOver(world, { type: 'shop_customer', rows: () => customersOf(world), owner: 'sub_account_id' })
 */
export function handsOver<Owner extends string, Row extends { id: number } & Record<Owner, number>>(
  world: World,
  {
    type,
    rows,
    owner,
    counts,
    open = () => true,
    storeOf,
    told,
    given,
  }: {
    type?: string
    rows: () => Row[]
    owner: Owner
    counts?: Holding['counts']
    open?: (row: Row) => boolean
    /** For rows that may have no owner: their store. */
    storeOf?: (row: Row) => number | undefined
    /** Name and page of a row, for notices to its old and new owner when it is transferred on its own. */
    told?: (row: Row) => Told
    /** Called after the transfer, for anything else that the new owner needs. */
    given?: (rows: Row[], to: Account) => void
  },
) {
  const setOwner = (row: Record<Owner, number>, to: number) => void (row[owner] = to)
  holdingsOf(world).push({
    type,
    counts,
    told(wanted) {
      const row = rows().find(({ id }) => id === wanted)
      return row && told?.(row)
    },
    held: ({ id }) =>
      rows()
        .filter((row) => row[owner] === id)
        .map((row) => ({ id: row.id, isOpen: open(row) })),
    free: (store) =>
      rows()
        .filter((row) => row[owner] === 0 && storeOf?.(row) === store)
        .map(({ id }) => id),
    give: (ids, to) => {
      const passed = rows().filter(({ id }) => ids.includes(id))
      for (const row of passed) {
        // Reports count records by this field.
        if (owner === 'sub_account_id') keepOwner(world, row, row[owner])
        setOwner(row, to.id)
      }
      if (passed.length > 0) given?.(passed, to)
    },
  })
}

/** Number of open orders and partners, which prevent an employee from leaving. */
export function unfinished(world: World, account: Account) {
  const count = { orderNum: 0, partnerNum: 0 }
  for (const { counts, held } of holdingsOf(world)) {
    if (counts) count[counts] += held(account).filter(({ isOpen }) => isOpen).length
  }
  return count
}

/** Transfers all records of an employee, or only the orders. */
export function handOver(world: World, from: Account, to: Account, only?: 'orderNum') {
  for (const { held, give, counts } of holdingsOf(world)) {
    if (only && counts !== only) continue
    give(
      held(from).map(({ id }) => id),
      to,
    )
  }
}

export const tellSuccessor = (world: World, from: Account, to: Account) =>
  notify(world, to.id, `${from.name}的工作已转交给您，请及时跟进`, '/pages/main/workbench/workbench')

export const calls: Area = (app, world) => {
  /** Transfers a single record, or assigns one without an owner. */
  app.post('subAccount/transfer', ({ account, body }) => {
    const to = colleague(world, account, body.number('accountID'))
    if (!to) return refuse('请选择接收的员工')
    const [id = 0] = body.list('relationIDs').map(Number)
    const kind = holdingsOf(world).find(({ type }) => type === body.text('type'))
    const from = world.accounts.find(
      (one) => one.shop_id === account.shop_id && kind?.held(one).some((row) => row.id === id),
    )
    if (!kind || !(from || kind.free(account.shop_id).includes(id))) return refuse('没有可转移的数据')
    const mayGive =
      from === account || isBoss(account) || mayPassOn(account) || (from && manages(account, from.department_id))
    if (!mayGive) return refuse('您没有转移权限')
    if (from === to) return refuse('该员工已经是负责人')
    kind.give([id], to)
    const [what, page] = kind.told?.(id) ?? []
    if (page && to !== account) notify(world, to.id, `${account.name}转给您${what}，请及时跟进`, page)
    if (page && from && from !== account) notify(world, from.id, `${account.name}已将您的${what}转给${to.name}`, page)
    return ok(null, '转移成功')
  })

  app.get('subAccount/hasResource', ({ account, query }) => {
    const leaver = colleague(world, account, query.number('accountID'))
    return leaver ? ok(unfinished(world, leaver)) : refuse('该员工已离职')
  })

  app.post('subAccount/batchTransferV2', ({ account, body }) => {
    const from = colleague(world, account, body.number('originalAccountID'))
    const to = colleague(world, account, body.number('accountID'))
    if (!from) return refuse('该员工已离职')
    if (!to) return refuse('请选择接收对象')
    if (from === to) return refuse('不能转移给本人')
    if (!managesPerson(account, from)) return refuse('您没有员工管理权限')
    handOver(world, from, to)
    if (to !== account) tellSuccessor(world, from, to)
    return ok(null, '转移成功')
  })
}

const mayPassOn = ({ auth_ids }: Account) => auth_ids.includes(rights.passOrders)
