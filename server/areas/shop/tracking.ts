import { fail, ok, type Area } from '../../calls'
import { defineState } from '../../state'
import type { World } from '../../world'
import { CONTACTED, partnerContactsOf } from '../partner/contacts'

/** Complaints by users, and usage events reported by the app. */
export const trackingOf = defineState(() => ({
  complaints: [] as Record<string, unknown>[],
  traces: [] as { account_id: number; shop_id: number; time: number; eventID: string; ext: Record<string, unknown> }[],
}))

/** Number of reported events for an item. */
export const countEvents = (world: World, events: string[], idKey: string, id: number) =>
  trackingOf(world).traces.filter(({ eventID, ext }) => events.includes(eventID) && Number(ext[idKey]) === id).length

export const calls: Area = (app, world) => {
  const { complaints, traces } = trackingOf(world)

  app.post('shop/complaint', ({ account, body }) => {
    const missing = body.missing({ content: '请填写投诉内容', complaintUserID: '投诉对象不存在' })
    if (missing) return fail(missing)
    complaints.push({ account_id: account.id, ...body.all })
    return ok(null, '投诉已提交')
  })

  app.post('shop/addEventTrace', ({ account, body }) => {
    const eventID = body.text('eventID')
    const { id: account_id, shop_id } = account
    traces.push({ account_id, shop_id, time: world.now(), eventID, ext: body.record('ext').all })
    if (CONTACTED.includes(eventID))
      partnerContactsOf(world).push({ time: world.now(), by: account.id, shop_id: account.shop_id })
    return ok()
  })
}
