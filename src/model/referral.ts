import { recordLike } from './rows'

const blankReferral = {
  id: 0,
  name: '',
  phone: '',
  status: 0,
  is_rebate: 0,
  /** Unix seconds. */
  update_time: 0,
  remark: '',
  attachment: [{ image_path: '' }],
}

/** Somebody who may want to join the platform with his store. */
export type Referral = typeof blankReferral

export const referralOf = (sent: unknown) => recordLike(blankReferral, sent)

const statuses = ['待联系', '已联系', '未联营', '已联营']
const rebates = ['待返佣', '不返佣', '已返佣']
export const referralStatus = ({ status }: Referral) => statuses[status] ?? ''
export const referralRebate = ({ is_rebate }: Referral) => rebates[is_rebate] ?? ''

declare module '@/runtime/bus' {
  interface BusEvents {
    /** Somebody was reported. */
    refreshPeerList: undefined
  }
}
