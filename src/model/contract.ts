import { withCities } from './address'
import { recordLike } from './rows'

const blankContract = {
  id: 0,
  out_trade_no: '',
  /** 0 waiting for the customer, 1 confirmed, -1 refused. */
  status: 0,
  sign_time: 0,
  /** Buyer. */
  username: '',
  phone: '',
  carxing_name: '',
  carxing_appearance: '',
  carxing_interior: '',
  car_num: 0,
  /** For used cars. In a trade-in, the frame number is the old car's. */
  license_time: 0,
  mileage: 0,
  license_city: '',
  car_frame_number: '',
  old_carxing_name: '',
  old_carxing_appearance: '',
  old_carxing_interior: '',
  old_carxing_license_time: 0,
  old_carxing_mileage: 0,
  old_carxing_license_city: '',
  deposit: 0,
  /** In a trade-in, the amount left after the old car and the coupons. */
  total_amount: 0,
  /** 1 by instalments, 0 in full. */
  hire_purchase: 0,
  down_payment: '',
  monthly_payment: '',
  number_of_periods: '',
  remark: '',
}

export type Contract = typeof blankContract
export const contractFrom = (sent: unknown): Contract => withCities(recordLike(blankContract, sent))

const states: Record<string, string> = { 0: '待确认合同', 1: '已确认合同', [-1]: '拒绝确认合同' }
export const contractState = ({ status }: Contract) => states[status] ?? ''
