import { customersOf } from '../../server/areas/customer/sample'
import { applicationsOf } from '../../server/areas/subAccount/applications'
import { ordersOf } from '../../server/areas/userOrder/sample'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const request = applicationsOf(world).find(({ type, status }) => type === 'user_order_audit' && status === 0)
  const orderOf = (kind: string) => ordersOf(world).find((one) => one.business_type === kind && one.contract)
  const contracts = Object.entries({ 'new-car': 'new_car', 'buy-used-car': 'buy_used_car', displace: 'displace' })
  const interested = customersOf(world).find(({ intentions }) => intentions.length > 1)
  return {
    '/pages/mine/pushHandle/non-subgenus-order': { applyID: request?.id },
    '/pages/usedcar/intentionalProduct/intentionalProduct': { customerID: interested?.id },
    '/pages/management/contract-form/contractForm': { orderID: orderOf('new_car')?.id },
    ...Object.fromEntries(
      contracts.flatMap(([page, kind]) => {
        const order = orderOf(kind)
        return [
          [`/pages/management/contract-detail/${page}`, { orderID: order?.id }],
          [
            `/pages/management/contract-form/${page}`,
            { orderID: order?.id, contractID: order?.contract?.id, isEdit: true },
          ],
        ]
      }),
    ),
  }
}
