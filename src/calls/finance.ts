import { recordLike } from '@/model/rows'
import { blankTotals, entryFrom } from '@/model/wallet'
import { get, post, readOne, readRows } from '@/utils/call'

export const walletTotals = () => readOne((sent) => recordLike(blankTotals, sent), get('finance/finance'))

/** `createTime` is empty for all entries, or the first and last second of a period. */
export const financeEntries = (query: { page: number; limit: number; search: { createTime: number[] } }) =>
  readRows(entryFrom, post('finance/list', query))

export const financeEntry = (id: string | undefined) => readOne(entryFrom, get('finance/info', { id }))

interface Withdrawal {
  /** 2 Alipay, 3 the company's bank account. */
  withdraw_type: number
  amount: string
  bank_name: string
  bank_number: string
  bank_thename: string
}

export const withdrawMoney = (withdrawal: Withdrawal) => post('finance/withdrawApply', withdrawal)
