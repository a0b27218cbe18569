import type { Area } from '../../calls'
import { accountField, reasonField } from '../../common-events'
import { notify } from '../../notify'
import type { Review } from '../../records'
import type { World } from '../../world'

/** Sets the result of the platform's review of identity or company papers. */
export function review(
  world: World,
  who: number | string,
  subject: 'identity' | 'company',
  verdict: 'pass' | 'partly' | 'reject',
  reason = '',
) {
  const account = world.requireAccount(who)
  const store = world.store(account.shop_id)
  const status = ({ pass: 1, reject: 2, partly: 3 } as const)[verdict]
  const why = verdict === 'pass' ? '' : reason || '照片不清晰，请重新上传'
  if (subject === 'identity') {
    if (!account.info) throw new Error('该账号还没有提交身份资料')
    Object.assign(account.info, { op_idcard_status: status, op_idcard_bohui_reason: why })
  } else {
    if (!store) throw new Error('该账号还没有门店')
    Object.assign(store, { renzheng_status: status, renzheng_bohui_reason: why })
  }
  if (store?.manager_id === account.id) {
    const identity: Review = account.info?.op_idcard_status ?? -1
    store.authentication_type = identity !== 1 ? 0 : store.renzheng_status === 1 ? 3 : 1
  }
  const papers = subject === 'identity' ? '身份资料' : '企业资料'
  const message = verdict === 'pass' ? `您的${papers}已通过审核` : `您的${papers}未通过审核：${why}`
  notify(world, account.id, message, '/pages/mine/setting/safetyInfo/safetyInfo')
}

export const calls: Area = (_app, world) => {
  world.simulatedEvents.push({
    name: 'review',
    label: '平台审核资料',
    fields: [
      accountField,
      { name: 'subject', label: '资料', choices: { identity: '身份', company: '企业' } },
      { name: 'verdict', label: '结果', choices: { pass: '通过', reject: '驳回', partly: '部分通过' } },
      reasonField,
    ],
    run: (input) =>
      review(
        world,
        input.text('account'),
        input.choice('subject', ['identity', 'company']),
        input.choice('verdict', ['pass', 'reject', 'partly']),
        input.text('reason'),
      ),
  })
}
