import { referralOf } from '@/model/referral'
import { allAt, post } from '@/utils/call'

interface NewReferral {
  name: string
  phone: string
  remark: string
  /** URLs of the pictures. */
  files: string[]
}

export const referrals = () => allAt(referralOf, 'shopPeerReport/list')
export const addReferral = ({ name, phone, remark, files }: NewReferral) =>
  post('shopPeerReport/add', { name, phone, remark, files })
