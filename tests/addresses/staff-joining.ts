import { applicationsOf } from '../../server/areas/subAccount/applications'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const request = applicationsOf(world).find(({ type, status }) => type === 'staff_register' && status === 0)
  return {
    '/pages/shop/employeeReview/employeeReview': { id: request?.relation_id, applyID: request?.id },
  }
}
