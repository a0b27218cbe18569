import { ok, refuse, type Area } from '../calls'
import { part } from '../part'
import type { Account } from '../records'
import { favourites, locationOf, pictureOf, toolGroups, tools } from '../sample/tools'

const ONE_ROW = 5

/** Tools by account, the last used one first. */
const frequentOf = part((world) => new Map([[world.account('13800000026')?.id, favourites]]))

/** The tools of a store, what waits in them, and which ones an account uses. */
export const workbench: Area = (app, world) => {
  const frequent = frequentOf(world)
  const waiting = ({ id }: Account) => world.unread.get(id) ?? {}

  const shown = (account: Account, identities: string[]) =>
    identities.flatMap((identity) => {
      const tool = tools.get(identity)
      if (!tool) return []
      const { title, mark } = tool
      const unread = mark && { key: identity, num: waiting(account)[identity] ?? 0, type: mark }
      return { title, icon_path: pictureOf(tool), identity, location: locationOf(tool), unread }
    })

  app.get('/apishop/workbench', ({ account }) => {
    const groups = Object.entries(toolGroups)
    return ok({ menu: groups.map(([title, group]) => ({ title, children: shown(account, Object.keys(group)) })) })
  })

  app.get('/apishop/workbench/frequent', ({ account }) => ok(shown(account, frequent.get(account.id) ?? [])))

  app.post('/apishop/workbench/inspect', ({ account, body }) => {
    const identity = body.text('identity')
    const tool = tools.get(identity)
    if (!tool) return refuse('该功能已下线')
    if (tool.right && !account.auth_ids.includes(tool.right)) return refuse(`您没有「${tool.title}」的权限，请联系店总`)
    const left = waiting(account)
    const read = body.text('read_key')
    if (Object.hasOwn(left, read)) left[read] = 0
    const others = (frequent.get(account.id) ?? []).filter((other) => other !== identity)
    frequent.set(account.id, [identity, ...others].slice(0, ONE_ROW))
    return ok()
  })

  app.get('/apishop/workbench/unreadTotal', ({ account }) => {
    const total = { sum: 0, sign: 0 }
    for (const [identity, num] of Object.entries(waiting(account))) total[tools.get(identity)?.mark ?? 'sign'] += num
    return ok({ ...total, sum: `${total.sum}` })
  })
}
