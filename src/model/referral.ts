import { recordLike } from './rows'
import type { Stage } from './stage'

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

/** A dealer referred to the platform, who may want to join. */
export type Referral = typeof blankReferral

export const referralOf = (sent: unknown) => recordLike(blankReferral, sent)

const statuses: [text: string, stage: Stage][] = [
  ['待联系', 'mine'],
  ['已联系', 'moving'],
  ['未联营', 'over'],
  ['已联营', 'done'],
]
const rebates: [text: string, stage?: Stage][] = [['待返佣'], ['不返佣', 'over'], ['已返佣', 'done']]
export const referralStatus = ({ status }: Referral) => statuses[status] ?? ([''] as const)
export const referralRebate = ({ is_rebate }: Referral) => rebates[is_rebate] ?? ([''] as const)

declare module '@/runtime/bus' {
  interface BusEvents {
    /** A dealer was referred. */
    refreshPeerList: undefined
  }
}
