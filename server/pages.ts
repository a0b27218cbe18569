import type { Customer } from './areas/customer/records'

/** Pages of the app that several areas link to. */
export const customerPage = ({ id, is_temporary }: Pick<Customer, 'id' | 'is_temporary'>) =>
  is_temporary
    ? `/pages/management/clueDetail/clueDetail?id=${id}&type=myData`
    : `/pages/management/customerDetail/customerDetail?id=${id}&type=mine`

export const orderPage = (orderID: number) => `/pages/management/orderDetail/orderDetail?orderID=${orderID}`

export const tradePage = {
  buyer: (orderID: number) => `/pages/client/buyDanbaobusinessDetail/buyDanbaobusinessDetail?orderID=${orderID}`,
  seller: (orderID: number) => `/pages/client/sellDanbaobusiness/sellDanbaobusiness?orderID=${orderID}`,
}
