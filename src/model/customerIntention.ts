import { fromJson, isRecord } from '@/utils/record'
import type { PageLink } from '@/utils/url'
import type { Customer } from './customer'
import { recordLike } from './rows'

/** Ways to buy a car, in display order. */
export const businessTypes = [
  { value: 'new_car', name: '新车', form: '/pages/management/order-form/new-car' },
  { value: 'buy_used_car', name: '买二手车', form: '/pages/management/order-form/buy-used-car' },
  { value: 'displace', name: '以旧换新', form: '/pages/management/order-form/displace' },
] as const

export type BusinessType = (typeof businessTypes)[number]['value']

const blankIntention = {
  id: 0,
  business_type: '',
  business_type_text: '',
  carxing_id: 0,
  carxing_fullname: '',
  /** Yuan, in the server's format. */
  carxing_price: '',
  /** Model year of the used car. */
  year: '',
  /** The trade-in. */
  old_carxing_id: 0,
  old_carxing_fullname: '',
  channel_text: '',
  source_text: '',
  source: '',
  remark: '',
  update_time: 0,
}

const blankPlan = { down_payment: '', monthly_payment: '', number_of_periods: '' }

/** A customer's interest in a car, and how they want to buy it. */
export type Intention = typeof blankIntention & {
  /** Instalment plan. */
  plan?: typeof blankPlan
  /** The resulting order. */
  userOrder?: { id: number }
  /** Amount paid so far. */
  order: { be_paid_money: string }
}

export function intentionFrom(sent: unknown): Intention {
  const given = isRecord(sent) ? sent : {}
  const record = recordLike(blankIntention, given)
  const order = recordLike({ id: 0 }, given.userOrder)
  return {
    ...record,
    plan:
      record.source === 'down_payment'
        ? recordLike(blankPlan, isRecord(given.param) ? given.param : fromJson(String(given.param ?? '')))
        : undefined,
    userOrder: order.id > 0 ? order : undefined,
    order: recordLike({ be_paid_money: '' }, given.order),
  }
}

/** Target of an intention's button: its order, or the form for a new one. */
export function orderLink(
  intention: Intention,
  { customer_name, phone }: Pick<Customer, 'customer_name' | 'phone'>,
): PageLink | undefined {
  const { id, userOrder, business_type, carxing_fullname, carxing_id, carxing_price } = intention
  if (userOrder) return { url: '/pages/management/orderDetail/orderDetail', data: { orderID: userOrder.id } }
  const type = businessTypes.find(({ value }) => value === business_type)
  const { year, old_carxing_fullname, old_carxing_id } = intention
  return (
    type && {
      url: type.form,
      data: {
        id,
        username: customer_name,
        phone,
        full_name: carxing_fullname,
        carxing_id,
        carxing_price,
        ...(type.value === 'buy_used_car' && { year }),
        ...(type.value === 'displace' && { old_carxing_fullname, old_carxing_id }),
        source: '客户详情-意向产品',
      },
    }
  )
}

/** Result of the intention form, for the form of a new customer. */
export interface ChosenIntention {
  customerID: number
  source: 'manual'
  business: BusinessType
  carxingID: number
  oldCarxingID: number
  carxingName: string
}

declare module '@/runtime/bus' {
  interface BusEvents {
    submitIntention: ChosenIntention
    /** For the form of a trade-in. */
    productItem: Intention
  }
}
