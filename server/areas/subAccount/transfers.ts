import { rights } from '../../../src/model/rights'
import { fail, ok, type Area } from '../../calls'
import { notify } from '../../notify'
import type { Account } from '../../records'
import { defineState } from '../../state'
import type { World } from '../../world'
import { colleague } from '../customer/staff'
import { keepFirstOwner } from './firstOwners'
import { isBoss, manages, managesPerson } from './rules'

type Description = [what: string, page: string]

interface Transferable {
  /** The app's name for this kind of record when it transfers a single one. */
  type?: string
  ownedBy: (by: Account) => { id: number; isOpen: boolean }[]
  /** The store's records without an owner. */
  withoutOwner: (store: number) => number[]
  counts?: 'orderNum' | 'partnerNum'
  describe?: (id: number) => Description | undefined
  transfer: (ids: number[], to: Account) => void
}

/** Records without an owner field are added here directly. */
export const transferablesOf = defineState((): Transferable[] => [])

/**
 * Registers records that belong to an employee and can be transferred to a colleague. Each area does this in its
 * `calls`. Rows that are `open` and count as orders or partners prevent their owner from leaving.
 *
 * @example
 * registerTransferable(world, { type: 'shop_customer', rows: () => customersOf(world), owner: 'sub_account_id' })
 */
export function registerTransferable<Owner extends string, Row extends { id: number } & Record<Owner, number>>(
  world: World,
  {
    type,
    rows,
    owner,
    counts,
    open = () => true,
    storeOf,
    describe,
    onTransfer,
  }: {
    type?: string
    rows: () => Row[]
    owner: Owner
    counts?: Transferable['counts']
    open?: (row: Row) => boolean
    /** For rows that may have no owner: their store. */
    storeOf?: (row: Row) => number | undefined
    /** Name and page of a row, for notices to its old and new owner when it is transferred on its own. */
    describe?: (row: Row) => Description
    /** Called after the transfer, for anything else that the new owner needs. */
    onTransfer?: (rows: Row[], to: Account) => void
  },
) {
  const setOwner = (row: Record<Owner, number>, to: number) => void (row[owner] = to)
  transferablesOf(world).push({
    type,
    counts,
    describe(wanted) {
      const row = rows().find(({ id }) => id === wanted)
      return row && describe?.(row)
    },
    ownedBy: ({ id }) =>
      rows()
        .filter((row) => row[owner] === id)
        .map((row) => ({ id: row.id, isOpen: open(row) })),
    withoutOwner: (store) =>
      rows()
        .filter((row) => row[owner] === 0 && storeOf?.(row) === store)
        .map(({ id }) => id),
    transfer: (ids, to) => {
      const passed = rows().filter(({ id }) => ids.includes(id))
      for (const row of passed) {
        // Reports count records by this field.
        if (owner === 'sub_account_id') keepFirstOwner(world, row, row[owner])
        setOwner(row, to.id)
      }
      if (passed.length > 0) onTransfer?.(passed, to)
    },
  })
}

/** Number of open orders and partners, which prevent an employee from leaving. */
export function unfinished(world: World, account: Account) {
  const count = { orderNum: 0, partnerNum: 0 }
  for (const { counts, ownedBy } of transferablesOf(world)) {
    if (counts) count[counts] += ownedBy(account).filter(({ isOpen }) => isOpen).length
  }
  return count
}

/** Transfers all records of an employee, or only the orders. */
export function transferAll(world: World, from: Account, to: Account, only?: 'orderNum') {
  for (const { ownedBy, transfer, counts } of transferablesOf(world)) {
    if (only && counts !== only) continue
    transfer(
      ownedBy(from).map(({ id }) => id),
      to,
    )
  }
}

export const notifySuccessor = (world: World, from: Account, to: Account) =>
  notify(world, to.id, `${from.name}的工作已转交给您，请及时跟进`, '/pages/main/workbench/workbench')

export const calls: Area = (app, world) => {
  /** Transfers a single record, or assigns one without an owner. */
  app.post('subAccount/transfer', ({ account, body }) => {
    const to = colleague(world, account, body.number('accountID'))
    if (!to) return fail('请选择接收的员工')
    const [id = 0] = body.list('relationIDs').map(Number)
    const kind = transferablesOf(world).find(({ type }) => type === body.text('type'))
    const from = world.accounts.find(
      (one) => one.shop_id === account.shop_id && kind?.ownedBy(one).some((row) => row.id === id),
    )
    if (!kind || !(from || kind.withoutOwner(account.shop_id).includes(id))) return fail('没有可转移的数据')
    const mayTransfer =
      from === account || isBoss(account) || mayPassOn(account) || (from && manages(account, from.department_id))
    if (!mayTransfer) return fail('您没有转移权限')
    if (from === to) return fail('该员工已经是负责人')
    kind.transfer([id], to)
    const [what, page] = kind.describe?.(id) ?? []
    if (page && to !== account) notify(world, to.id, `${account.name}转给您${what}，请及时跟进`, page)
    if (page && from && from !== account) notify(world, from.id, `${account.name}已将您的${what}转给${to.name}`, page)
    return ok(null, '转移成功')
  })

  app.get('subAccount/hasResource', ({ account, query }) => {
    const leaver = colleague(world, account, query.number('accountID'))
    return leaver ? ok(unfinished(world, leaver)) : fail('该员工已离职')
  })

  app.post('subAccount/batchTransferV2', ({ account, body }) => {
    const from = colleague(world, account, body.number('originalAccountID'))
    const to = colleague(world, account, body.number('accountID'))
    if (!from) return fail('该员工已离职')
    if (!to) return fail('请选择接收对象')
    if (from === to) return fail('不能转移给本人')
    if (!managesPerson(account, from)) return fail('您没有员工管理权限')
    transferAll(world, from, to)
    if (to !== account) notifySuccessor(world, from, to)
    return ok(null, '转移成功')
  })
}

const mayPassOn = ({ auth_ids }: Account) => auth_ids.includes(rights.passOrders)
