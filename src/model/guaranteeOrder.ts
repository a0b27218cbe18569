import { recordLike } from './rows'

const blankStaff = { id: 0, name: '', phone: '', position_id: 0 }

/** A guaranteed trade of new cars between two stores. Amounts are in yuan, times in Unix seconds. */
const blankOrder = {
  id: 0,
  number: '',
  status: '',
  is_pay: '',
  /** 1 while the platform decides on a refund. */
  is_platform_apply: 0,
  /** "-1" if the boss refused to pay for an employee. */
  sub_account_apply_status: '',
  shop_name: '',
  com_name: '',
  buy_phone: '',
  remark: '',
  buyerSubAccount: { ...blankStaff, relation: [{ position: { name: '' } }] },
  seller_shop_name: '',
  seller_name: '',
  seller_phone: '',
  seller_remark: '',
  sellerSubAccount: { ...blankStaff, relation: [{ department: { name: '' } }] },
  pinpai_name: '',
  chexi_name: '',
  carxing_name: '',
  carxing: { fullname: '', price: '' },
  /** Guide price. */
  price: '',
  outside_color: '',
  inside_color: '',
  guige: '',
  big_area_text: '',
  ticket_type: '',
  to_store: '',
  appoint_submittime: 0,
  /** Price per car. */
  purchase_price: '',
  buy_number: 1,
  /** Deposit per car and in total, in the server's format. */
  deposit: '',
  pay_money: '',
  /** 0 if the trade started from a quote. */
  shop_resource_id: 0,
  createtime: 0,
  sign_time: 0,
  submittime: 0,
  theupdatetime: 0,
  comment_time: 0,
  comment_grade: 0,
  comment_content: '',
  /** The buyer's request for a refund. */
  orderRefund: { id: 0, user_reason: '', user_remark: '', createtime: 0 },
}

export type GuaranteeOrder = typeof blankOrder

export const guaranteeOrderOf = (sent: unknown): GuaranteeOrder => recordLike(blankOrder, sent)

/** The contact is the employee in charge, even without an id, otherwise the person named in the order. */
const isThere = ({ id, name }: { id: number; name: string }) => id > 0 || name !== ''
export const sellerOf = ({ sellerSubAccount: staff, seller_name, seller_phone }: GuaranteeOrder) =>
  isThere(staff) ? staff : { name: seller_name, phone: seller_phone }
export const buyerOf = ({ buyerSubAccount: staff, com_name, buy_phone }: GuaranteeOrder) =>
  isThere(staff) ? staff : { name: com_name, phone: buy_phone }

export const carNameOf = ({ pinpai_name, chexi_name, carxing_name }: GuaranteeOrder) =>
  pinpai_name + chexi_name + carxing_name

declare module '@/runtime/bus' {
  interface BusEvents {
    /** Latest known state of a trade. */
    tradeStands: Pick<GuaranteeOrder, 'id' | 'status' | 'is_pay'>
  }
}
