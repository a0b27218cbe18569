import { recordLike } from '@/model/rows'
import { post, read, set } from '@/utils/call'

/** Order data for the payment, and the number of the top-up. */
export const rechargeWallet = (recharge: { money: string; payType: number }) =>
  read(
    (order) => ({ order, out_trade_no: recordLike({ finance: { out_trade_no: '' } }, order).finance.out_trade_no }),
    post('coin/recharge', recharge),
  )

/** Cancels a top-up whose payment was aborted or has failed. */
export const cancelRecharge = (out_trade_no: string) => set('coin/cancelRecharge', { out_trade_no }, { quiet: true })
