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
    customer: { id: 0, customer_name: '' },
    /** Whose customer it is now. */
    customerAccount: blankOwner,
  },
}

/** Something that a staff account asks of the boss. */
export type Application = typeof blankApplication

export const applicationOf = (sent: unknown) => recordLike(blankApplication, sent)
