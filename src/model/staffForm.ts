import { BARE_MOBILE } from './mobile'

export const isStaffPhone = (phone: string) => BARE_MOBILE.test(phone)

export const initialPassword = (phone: string) => (isStaffPhone(phone) ? phone.slice(-6) : '')

/** Asks to hand over open orders and partners before an employee leaves; empty if there are none. */
export function handOverQuestion(name: string, { orderNum, partnerNum }: { orderNum: number; partnerNum: number }) {
  const open = [partnerNum && '合伙人', orderNum && '尚未完成的订单'].filter(Boolean)
  return open.length > 0 ? `${name}存在尚未完成的订单，请将${open.join('、')}转交给在职的员工` : ''
}
