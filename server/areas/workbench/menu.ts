import { fail, ok, type Area } from '../../calls'
import { phoneOf } from '../../people'
import type { Account } from '../../records'
import { defineState } from '../../state'
import type { World } from '../../world'
import { countWithoutFollowUp } from '../customer/lists'
import { pendingFor } from '../subAccount/applications'
import { favourites, locationOf, pictureOf, toolGroups, tools } from './tools'

const ONE_ROW = 5

/** Tools by account, the last used one first. */
const frequentOf = defineState((world) => new Map([[world.account(phoneOf.boss)?.id, favourites]]))

/** Unread marks by account and tool, besides those counted from records; 0 once seen. */
const badgesOf = defineState(
  (world) =>
    new Map<number | undefined, Record<string, number>>([
      [world.account(phoneOf.boss)?.id, { lookAtCar: 2, customerCircle: 1 }],
    ]),
)

/** Sets the unread marks of an account: `sum` approvals and `sign` appointments, nothing else. */
export function setBadges(world: World, who: number | string, sum: number, sign = 0) {
  badgesOf(world).set(world.requireAccount(who).id, { toDo: sum, lookAtCar: sign, clue: 0, customer: 0 })
}

/** Adds an unread mark to a tool. */
export function addBadge(world: World, account: number, tool: string) {
  const badges = badgesOf(world).get(account) ?? {}
  badgesOf(world).set(account, { ...badges, [tool]: (badges[tool] ?? 0) + 1 })
}

export const calls: Area = (app, world) => {
  const frequent = frequentOf(world)
  const unreadCounts = (account: Account): Record<string, number> => ({
    toDo: pendingFor(world, account),
    clue: countWithoutFollowUp(world, account, true),
    customer: countWithoutFollowUp(world, account, false),
    ...badgesOf(world).get(account.id),
  })

  function toolRows(account: Account, identities: string[]) {
    const counts = unreadCounts(account)
    return identities.flatMap((identity) => {
      const tool = tools.get(identity)
      if (!tool) return []
      const { title, mark } = tool
      const unread = mark && { key: identity, num: counts[identity] ?? 0, type: mark }
      return { title, icon_path: pictureOf(tool), identity, location: locationOf(tool), unread }
    })
  }

  app.get('workbench', ({ account }) => {
    const groups = Object.entries(toolGroups)
    return ok({ menu: groups.map(([title, group]) => ({ title, children: toolRows(account, Object.keys(group)) })) })
  })

  app.get('workbench/frequent', ({ account }) => ok(toolRows(account, frequent.get(account.id) ?? [])))

  app.post('workbench/inspect', ({ account, body }) => {
    const identity = body.text('identity')
    const tool = tools.get(identity)
    if (!tool) return fail('该功能已下线')
    if (tool.right && !account.auth_ids.includes(tool.right)) return fail(`您没有「${tool.title}」的权限，请联系店总`)
    const read = body.text('read_key')
    // Opening a tool clears its dot. Counts remain until the work is done.
    if (tools.get(read)?.mark === 'sign')
      badgesOf(world).set(account.id, { ...badgesOf(world).get(account.id), [read]: 0 })
    const others = (frequent.get(account.id) ?? []).filter((other) => other !== identity)
    frequent.set(account.id, [identity, ...others].slice(0, ONE_ROW))
    return ok()
  })

  app.get('workbench/unreadTotal', ({ account }) => {
    const total = { sum: 0, sign: 0 }
    for (const [identity, num] of Object.entries(unreadCounts(account)))
      total[tools.get(identity)?.mark ?? 'sign'] += num
    return ok({ ...total, sum: `${total.sum}` })
  })

  app.get('workbench/statistic', ({ account }) => {
    const { toDo = 0 } = unreadCounts(account)
    const [follow_clue, follow_customer] = [true, false].map((lead) => countWithoutFollowUp(world, account, lead))
    return ok({ follow_clue, follow_customer, manager_toDoList: toDo, personal_toDoList: toDo })
  })
}
