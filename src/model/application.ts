import type { PageLink } from '@/utils/url'
import { recordLike } from './rows'

export type ApplicationType =
  'user_order_audit' | 'user_order_commission' | 'guarantee_pay' | 'permission_application' | 'staff_register'

const blankOwner = { name: '', department: { name: '' } }

const blankApplication = {
  id: 0,
  type: '' as ApplicationType | '',
  /** Id of the subject: by `type`, a customer, an order, a guarantee order, a permission or a staff account. */
  relation_id: 0,
  sub_account_id: 0,
  /** Applicant. */
  subAccount: blankOwner,
  /** 0 pending, 1 approved, -1 refused. */
  status: 0,
  title: '',
  content: '',
  /** Additional data as JSON. */
  param: '',
  refuse_reason: '',
  /** Unix seconds. */
  create_time: 0,
  update_time: 0,
  /** Order created by an approved `user_order_audit`. */
  user_order_id: 0,
  /** The proposed order, for `user_order_audit`. */
  orderInfo: {
    business_type: '',
    carxing_name: '',
    old_carxing_name: '',
    customer: { id: 0, is_temporary: 0, customer_name: '' },
    /** The customer's current owner. */
    customerAccount: blankOwner,
  },
}

/** A request that needs the boss's approval. */
export type Application = typeof blankApplication

export const PENDING = 0
export const APPROVED = 1
export const REFUSED = -1

export const applicationOf = (sent: unknown) => recordLike(blankApplication, sent)

/** Only the request for an order has a page of its own. */
export const requestPage = ({ id, type }: Application): PageLink | undefined =>
  type === 'user_order_audit' ? { url: '/pages/mine/pushHandle/non-subgenus-order', data: { applyID: id } } : undefined

/** The page where the boss reviews and completes a request. Without one, it is approved directly. */
export function approvalPage(request: Application): PageLink | undefined {
  const { id: applyID, type, relation_id, sub_account_id } = request
  if (type === 'guarantee_pay') {
    const url = '/pages/client/buyDanbaobusinessDetail/buyDanbaobusinessDetail'
    return { url, data: { orderID: relation_id, applyID } }
  }
  if (type === 'staff_register') {
    const url = '/pages/shop/employeeReview/employeeReview'
    return { url, data: { id: relation_id, applyID, accountID: sub_account_id } }
  }
  if (type === 'user_order_commission')
    return { url: '/pages/management/orderDetail/orderDetail', data: { orderID: relation_id, applyID } }
  return requestPage(request)
}
