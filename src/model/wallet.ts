import { recordLike } from './rows'

export const blankAlipay = {
  /** 1 if an account is linked. */
  is_bind: 0,
  nick_name: '',
  alipay_user_id: '',
}

/** The store's balance in yuan, in the server's format. */
export const blankTotals = { balance: '0', canWithDrw: '0', freeze: '0' }

/** Amount available for withdrawals: pending ones have frozen part of the balance. */
export const withdrawable = (balance = '', free = '') =>
  free !== '' && Number(free) < Number(balance) ? free : balance || '0'

/** A transaction. */
const blankEntry = {
  id: 0,
  action: '',
  create_time: 0,
  status: 0,
  finance_type: '',
  amount: '',
  amount_source: '',
  out_trade_no: '',
  withdraw_reason: '',
  remark: '',
}

export type FinanceEntry = typeof blankEntry
export const entryFrom = (sent: unknown): FinanceEntry => recordLike(blankEntry, sent)

export const entryStates: Partial<Record<number, string>> = { 1: '处理中', 2: '成功', 3: '失败' }
export const FAILED = 3

const signs: Partial<Record<string, string>> = { income: '+', pay: '-' }
export const signedAmount = ({ finance_type, amount }: FinanceEntry) => `${signs[finance_type] ?? ''}${amount}`

export const amountSources: Partial<Record<string, string>> = {
  wechat: '微信',
  alipay: '支付宝',
  balance: '余额',
  platform: '平台',
}

export const RECHARGE = { min: 1, max: 100_000 }

/** Error for a top-up amount. An empty one is not an error yet. */
export function rechargeError(amount: string): string {
  if (Number(amount) > RECHARGE.max) return `充值金额最多为${RECHARGE.max}元，请降低金额后再试`
  return amount && Number(amount) < RECHARGE.min ? `充值金额最少为${RECHARGE.min}元，请调高金额后再试` : ''
}

declare module '@/runtime/bus' {
  interface BusEvents {
    refreshWallet: undefined
  }
}
