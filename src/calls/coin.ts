import { recordLike } from '@/model/rows'
import { post, read, set } from '@/utils/call'

/** What a payment needs, and the number under which the recharge is known. */
export const rechargeWallet = (recharge: { money: string; payType: number }) =>
  read(
    (order) => ({ order, out_trade_no: recordLike({ finance: { out_trade_no: '' } }, order).finance.out_trade_no }),
    post('coin/recharge', recharge),
  )

/** A payment that was left or has failed is not waited for. */
export const cancelRecharge = (out_trade_no: string) => set('coin/cancelRecharge', { out_trade_no })
