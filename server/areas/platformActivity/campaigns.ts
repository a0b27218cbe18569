import { fail, ok, paged, type Area } from '../../calls'
import { codePicture } from '../../codes'
import { accountField } from '../../common-events'
import type { Account } from '../../records'
import { DAY } from '../../sample'
import type { World } from '../../world'
import { modelOf } from '../car/models'
import { appUsersOf } from '../user'
import { bargainsOf, campaignOf, campaignsOf, codeFor, entriesOf, type Bargain, type Entry } from './sample'

/** Time after the end of a campaign in which codes can still be redeemed. */
const GRACE = 15 * DAY

const entryOf = (world: World, { entry_id }: Bargain) => entriesOf(world).find(({ id }) => id === entry_id)

function entryRow(world: World, entry: Entry) {
  const campaign = campaignOf(world, entry)
  const now = world.now()
  const status = !campaign || now > campaign.stop_time ? 2 : now < campaign.start_time ? 0 : 1
  return { ...campaign, id: entry.id, activity_id: entry.activity_id, create_time: entry.create_time, status }
}

/** The code for the store, once enough friends have helped. It expires some time after the campaign. */
function writeOffOf(world: World, bargain: Bargain) {
  if (bargain.helpers.length < bargain.assist_num) return null
  const entry = entryOf(world, bargain)
  const end = (entry && campaignOf(world, entry)?.stop_time) ?? 0
  const status = bargain.isWrittenOff ? '2' : world.now() > end + GRACE ? '-1' : '1'
  return { id: bargain.id + 40000, code: bargain.code, status }
}

function userOf(world: World, id: number) {
  const user = appUsersOf(world).find((user) => user.id === id)
  return { id, username: user?.username ?? '', phone: user?.phone ?? '' }
}

function signUpRow(world: World, bargain: Bargain) {
  const entry = entryOf(world, bargain)
  const writeOff = writeOffOf(world, bargain)
  const { id, assist_num, create_time, margin_price } = bargain
  return {
    id,
    assist_num,
    create_time,
    user: userOf(world, bargain.user_id),
    bargainCar: { margin_price, carxing: { fullname: modelOf(bargain.carxing_id)?.fullname } },
    status: writeOff ? 2 : entry && entryRow(world, entry).status,
    record_count: bargain.helpers.length,
    write_off_id: writeOff?.id ?? 0,
    writeOff,
  }
}

/** Campaigns of the platform: customers bargain for a lower price, with the help of friends. */
export const calls: Area = (app, world) => {
  const isOwn = ({ shop_id }: Account, entry?: Entry) => entry?.shop_id === shop_id

  app.get('platformActivity', ({ account, query }) =>
    ok(
      paged(
        entriesOf(world)
          .filter((entry) => isOwn(account, entry))
          .map((entry) => entryRow(world, entry)),
        query,
      ),
    ),
  )

  app.get('platformActivity/bargainList', ({ account, query }) => {
    const entry = entriesOf(world).find(({ id }) => id === query.number('shop_activity_id'))
    if (!isOwn(account, entry)) return fail('活动不存在')
    const status = query.number('status')
    // 1 valid, 2 redeemed, -1 expired.
    const writeOff = query.text('write_off_status')
    const found = bargainsOf(world)
      .filter(({ entry_id }) => entry_id === entry?.id)
      .filter(({ code }) => !query.has('code') || code === query.text('code'))
      .map((bargain) => signUpRow(world, bargain))
      .filter((row) => !status || row.status === status)
      .filter((row) => !Number(writeOff) || row.writeOff?.status === writeOff)
      .filter((row) => !query.has('code') || row.writeOff)
    const direction = query.number('sort', 1) === 1 ? -1 : 1
    found.sort((a, b) => direction * (a.create_time - b.create_time))
    return ok({
      list: paged(found, query),
      total_help_count: found.reduce((sum, { record_count }) => sum + record_count, 0),
    })
  })

  const ownBargain = (account: Account, id: number) => {
    const bargain = bargainsOf(world).find((one) => one.id === id)
    return bargain && isOwn(account, entryOf(world, bargain)) ? bargain : undefined
  }

  app.get('platformActivity/bargainDetail', ({ account, query }) => {
    const bargain = ownBargain(account, query.number('signup_id'))
    if (!bargain) return fail('报名不存在')
    const helpList = bargain.helpers.map(({ user_id, ...helper }) => ({ ...helper, user: userOf(world, user_id) }))
    return ok({ signup: signUpRow(world, bargain), helpList })
  })

  app.post('platformActivity/writeOff', ({ account, body }) => {
    const bargain = ownBargain(account, body.number('signup_id'))
    const status = bargain && writeOffOf(world, bargain)?.status
    if (!status || bargain.code !== body.text('code')) return fail('核销码不存在')
    if (status !== '1') return fail(status === '2' ? '该兑换码已核销' : '该兑换码已过期')
    bargain.isWrittenOff = true
    return ok(null, '核销成功')
  })

  app.get('platformActivity/shareQrcode', ({ query }) => {
    const campaign = campaignsOf(world).find(({ id }) => id === query.number('activity_id'))
    if (!campaign) return fail('活动不存在')
    const text = `沐弗车商平台活动：${campaign.id}`
    return ok({ qrcode_path: codePicture(world, `campaign-${campaign.id}`, text) })
  })

  world.simulatedEvents.push({
    name: 'bargain',
    label: '顾客参加平台砍价活动',
    fields: [accountField, { name: 'helpers', label: '助力人数' }],
    run(input) {
      const { shop_id } = world.requireAccount(input.text('account'))
      const entry = entriesOf(world).find((entry) => entry.shop_id === shop_id && entryRow(world, entry).status === 1)
      const [sample] = bargainsOf(world)
      if (!entry || !sample) throw new Error('该门店没有进行中的活动')
      const id = world.newId()
      const [customer, ...friends] = appUsersOf(world)
      bargainsOf(world).push({
        ...sample,
        id,
        entry_id: entry.id,
        user_id: customer?.id ?? 0,
        helpers: friends
          .slice(0, Math.min(sample.assist_num, input.number('helpers')))
          .map((friend, index) => ({ id: id * 100 + index, user_id: friend.id, available_price: '2.00' })),
        create_time: world.now(),
        code: codeFor(id),
        isWrittenOff: false,
      })
    },
  })
}
