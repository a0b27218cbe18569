import { MOBILE } from '../../src/model/mobile'
import { fail, ok, type Area } from '../calls'
import { bossOf, notify } from '../notify'
import { BOSS } from '../positions'
import { DAY } from '../sample'
import { defineState } from '../state'

interface Referral {
  id: number
  shop_id: number
  name: string
  phone: string
  status: number
  is_rebate: number
  update_time: number
  remark: string
  attachment: { image_path: string }[]
}

const people: [name: string, remark: string, status: number, is_rebate: number, pictures: string[]][] = [
  ['贺云帆', '在城西有一间两百平的展厅，想把新车业务做起来。', 0, 0, ['sedan-silver-front', 'sedan-silver-side']],
  ['温如玉', '', 1, 0, []],
  ['顾长风', '二手车行老板，手上有三个网点。', 3, 2, ['suv-grey-front']],
  ['姚见山', '暂时不考虑，明年再联系。', 2, 1, []],
]

/** Dealers that stores have referred to the platform, newest first. */
export const referralsOf = defineState((world): Referral[] => {
  const boss = world.accounts.find(({ position_id }) => position_id === BOSS)
  return people.map(([name, remark, status, is_rebate, pictures], index) => ({
    id: 40 - index,
    shop_id: boss?.shop_id ?? 0,
    name,
    phone: `136000010${10 + index}`,
    status,
    is_rebate,
    update_time: world.now() - (index * 9 + 1) * DAY,
    remark,
    attachment: pictures.map((picture) => ({ image_path: `/static/sample/photos/${picture}.png` })),
  }))
})

const outcomes: Record<string, [status: number, is_rebate: number]> = {
  已联系: [1, 0],
  未联营: [2, 1],
  已联营: [3, 0],
  '已联营，已返佣': [3, 2],
}

export const calls: Area = (app, world) => {
  app.get('shopPeerReport/list', ({ account }) =>
    ok(referralsOf(world).filter(({ shop_id }) => shop_id === account.shop_id)),
  )

  app.post('shopPeerReport/add', ({ account, body }) => {
    const [phone, remark] = [body.text('phone'), body.text('remark')]
    if (!MOBILE.test(phone)) return fail('请输入正确的手机号码')
    if (remark.length > 2000) return fail('备注最多2000个字')
    if (referralsOf(world).some((other) => other.phone === phone)) return fail('该手机号已报备')
    referralsOf(world).unshift({
      id: world.newId(),
      shop_id: account.shop_id,
      name: body.text('name') || phone,
      phone,
      status: 0,
      is_rebate: 0,
      update_time: world.now(),
      remark,
      attachment: body.texts('files').map((image_path) => ({ image_path })),
    })
    return ok(null, '报备成功')
  })

  world.simulatedEvents.push({
    name: 'answerReferral',
    label: '招商经理处理意向加盟报备',
    fields: [
      { name: 'phone', label: '手机号' },
      { name: 'outcome', label: '结果', choices: Object.fromEntries(Object.keys(outcomes).map((key) => [key, key])) },
    ],
    run(input) {
      const referral = referralsOf(world).find(({ phone }) => phone === input.text('phone'))
      const [status, is_rebate] = outcomes[input.text('outcome')] ?? []
      if (!referral || status === undefined || is_rebate === undefined) throw new Error('没有找到该报备')
      Object.assign(referral, { status, is_rebate, update_time: world.now() })
      const message = `您报备的${referral.name}${input.text('outcome')}`
      notify(world, bossOf(world, referral.shop_id), message, '/pages/shop/peerInto/peerInto')
    },
  })
}
