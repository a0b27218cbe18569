import { fail, ok, type Area } from '../../calls'
import { defineState } from '../../state'
import { partnerWith } from '../partner/partners'

const partnerRatingsOf = defineState((): { partner_id: number; sub_account_id: number; score: number }[] => [])

export const calls: Area = (app, world) => {
  app.post('shop/evaluationPartner', ({ account, body }) => {
    const score = body.number('commentScore')
    const partner = partnerWith(world, account, body.number('userID'))
    if (!partner) return fail('没有找到该合伙人')
    if (!Number.isInteger(score) || score < 1 || score > 5) return fail('请选择评分')
    partnerRatingsOf(world).push({ partner_id: partner.id, sub_account_id: account.id, score })
    return ok(null, '评价成功')
  })
}
