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
  /** As the app names a single record that passes on. */
  type?: string
  /** Of an account, or of anybody in the store. */
  held: (by: Account) => { id: number; isOpen: boolean }[]
  /** What the store has and nobody in it looks after. */
  free: (store: number) => number[]
  counts?: 'orderNum' | 'partnerNum'
  told?: (id: number) => Told | undefined
  give: (ids: number[], to: Account) => void
}

/** What can't be told by the owner of a row is pushed here as it is. */
export const holdingsOf = part((): Holding[] => [])

/**
 * What belongs to a person of a store and can pass to a colleague. Each area names its own, in its `calls`:
 * `handsOver(world, { type: 'shop_customer', rows: () => customersOf(world), owner: 'sub_account_id' })`.
 * Rows that are `open` and count as orders or partners keep their owner from leaving.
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
    /** For rows that may have no owner: whose they are. */
    storeOf?: (row: Row) => number | undefined
    /** What one of them is called, and its page: who gets it alone hears of it, and who loses it to somebody else. */
    told?: (row: Row) => Told
    /** What else the new owner needs, after all of them have passed to him. */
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
        // Reports count the records that have this field.
        if (owner === 'sub_account_id') keepOwner(world, row, row[owner])
        setOwner(row, to.id)
      }
      if (passed.length > 0) given?.(passed, to)
    },
  })
}

/** How much still keeps somebody from leaving. */
export function unfinished(world: World, account: Account) {
  const count = { orderNum: 0, partnerNum: 0 }
  for (const { counts, held } of holdingsOf(world)) {
    if (counts) count[counts] += held(account).filter(({ isOpen }) => isOpen).length
  }
  return count
}

/** Everything, or only the orders. */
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
  /** One record passes on, or finds somebody who looks after it. */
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
