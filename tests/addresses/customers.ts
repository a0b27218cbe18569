import { customersOf } from '../../server/areas/customer/sample'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const tag = { groupName: '客户意向度', groupID: 1, id: 101, name: '高意向', color_val: '#E0620D' }
  return {
    '/pages/management/customer/customer': { isFollow: 0 },
    '/pages/management/highseaSetting/highseaSetting': { setting_key: 'customer_high_seas' },
    '/pages/management/customerTags/customerTags': {
      tags: [tag],
      from: 'customerDetail',
      customerID: customersOf(world)[0]?.id,
    },
    '/pages/management/customerSource/customerSource': { customerSource: { id: '3', name: '老客户转介绍' } },
    '/pages/management/productTag/productTag': { likeProduct: ['七座SUV'] },
  }
}
