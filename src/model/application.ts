import { recordLike } from './rows'

export type ApplicationType =
  'user_order_audit' | 'user_order_commission' | 'guarantee_pay' | 'permission_application' | 'staff_register'

const blankOwner = { name: '', department: { name: '' } }

const blankApplication = {
  id: 0,
  type: '' as ApplicationType | '',
  /** What it is about: a customer, an order, a guarantee order, a right or a staff account, by its type. */
  relation_id: 0,
  sub_account_id: 0,
  /** Who asks. */
  subAccount: blankOwner,
  /** 0 waits, 1 agreed, -1 refused. */
  status: 0,
  title: '',
  content: '',
  /** What was handed in with it, as JSON. */
  param: '',
  refuse_reason: '',
  /** Unix seconds. */
  create_time: 0,
  update_time: 0,
  /** The order that came of a `user_order_audit`. */
  user_order_id: 0,
  /** The order as it was proposed, for `user_order_audit`. */
  orderInfo: {
    business_type: '',
    carxing_name: '',
    old_carxing_name: '',
    customer: { id: 0, is_temporary: 0, customer_name: '' },
    /** Whose customer it is now. */
    customerAccount: blankOwner,
  },
}

/** Something that a staff account asks of the boss. */
export type Application = typeof blankApplication

export const PENDING = 0
export const AGREED = 1
export const REFUSED = -1

export const applicationOf = (sent: unknown) => recordLike(blankApplication, sent)

/** Only the request for an order has a page of its own. */
export const placeOfRequest = ({ id, type }: Application) =>
  type === 'user_order_audit' ? { url: '/pages/mine/pushHandle/non-subgenus-order', data: { applyID: id } } : undefined

/** Where the boss sees what he agrees to, and adds what it takes. Whatever needs neither is agreed to at once. */
export function placeOfAgreement(request: Application) {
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
  return placeOfRequest(request)
}
