import { fail, ok, paged, type Area } from '../../calls'
import type { Fields } from '../../fields'
import type { Account } from '../../records'
import { colleague, subordinatesOf } from '../customer/staff'
import { departmentOf } from '../subAccount/departments'
import { registerTransferable } from '../subAccount/transfers'
import { levelOf, levels, partnersOf, partnerWith, type Partner } from './partners'
import { countsOf, requirePartner, simulateReferral } from './referrals'

const NOT_FOUND = '没有找到该合伙人'
const FALLING = '1'

export const calls: Area = (app, world) => {
  registerTransferable(world, { rows: () => partnersOf(world), owner: 'sub_account_id', counts: 'partnerNum' })

  function recordOf(partner: Partner) {
    const { shop_id: _shop, level_id: _level, ...record } = partner
    const owner = world.account(partner.sub_account_id)
    return {
      ...record,
      level: levelOf(partner),
      subAccount: owner && { name: owner.name, department_name: departmentOf(world, owner)?.name ?? '' },
    }
  }
  const rowOf = (partner: Partner) => ({ ...recordOf(partner), ...countsOf(world, partner) })

  const named = (keyword: string) => (partner: Partner) =>
    partner.username.includes(keyword) || partner.phone.includes(keyword)
  const ownedBy = (ids: ReadonlySet<number>, keyword: string) =>
    partnersOf(world).filter((partner) => ids.has(partner.sub_account_id) && named(keyword)(partner))

  /** Sorts by number of referrals if `sort` is set, then by the latest referral. */
  function sorted(partners: Partner[], sort: string) {
    const rows = partners.map(rowOf)
    const sign = sort === FALLING ? -1 : 1
    return rows.sort(
      (a, b) =>
        (sort ? sign * (a.customer_recommend_count - b.customer_recommend_count) : 0) ||
        (b.last_recommender_time ?? 0) - (a.last_recommender_time ?? 0) ||
        b.become_partner_time - a.become_partner_time,
    )
  }

  function matches(search: Fields) {
    const level = search.number('levelID')
    const [from = 0, until = Infinity] = search.text('becomeTime').split(',').filter(Boolean).map(Number)
    return ({ level_id, become_partner_time: time }: Partner) =>
      (!level || level_id === level) && time >= from && time <= until
  }

  app.get('partner/levelList', () => ok(levels.map(({ id, name }) => ({ id, name }))))

  app.post('partner/list', ({ account, body }) => {
    const keyword = body.text('keyword').trim()
    const own = ownedBy(new Set([account.id]), keyword).filter(matches(body.record('search')))
    return ok({
      ...paged(sorted(own, body.text('sort')), body),
      sub_total: ownedBy(subordinatesOf(world, account), keyword).length,
    })
  })

  app.post('partner/subordinateList', ({ account, body }) => {
    const id = body.number('subordinateID')
    if (!subordinatesOf(world, account).has(id)) return fail('没有找到该员工')
    return ok(paged(sorted(ownedBy(new Set([id]), body.text('keyword').trim()), ''), body))
  })

  app.get('partner/info', ({ account, query }) => {
    const partner = partnerWith(world, account, query.number('id'))
    return partner ? ok(recordOf(partner)) : fail(NOT_FOUND)
  })

  const mayEdit = (account: Account, { sub_account_id }: Partner) =>
    sub_account_id === account.id || subordinatesOf(world, account).has(sub_account_id)

  app.post('partner/editPartner', ({ account, body }) => {
    const partner = partnerWith(world, account, body.number('id'))
    if (!partner) return fail(NOT_FOUND)
    if (!mayEdit(account, partner)) {
      const owner = colleague(world, account, partner.sub_account_id)
      return fail(`该合伙人由${owner?.name ?? '其他同事'}负责`)
    }
    Object.assign(partner, {
      honorific_title: body.text('honorificTitle').trim(),
      wechat_num: body.text('wechatNum').trim(),
      gender: body.number('gender'),
      birth: body.text('birth'),
      occupation: body.text('occupation').trim(),
    })
    return ok(null, '保存成功')
  })

  world.simulatedEvents.push({
    name: 'bringCustomer',
    label: '合伙人推荐了一位客户',
    fields: [
      {
        name: 'partner',
        label: '合伙人',
        choices: Object.fromEntries(partnersOf(world).map(({ id, username }) => [id, username])),
      },
      { name: 'name', label: '客户姓名' },
      { name: 'phone', label: '手机号' },
    ],
    run: (input) =>
      simulateReferral(world, requirePartner(world, input.number('partner')), input.text('name'), input.text('phone')),
  })
}
