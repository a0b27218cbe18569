import { phoneOf } from '../../server/people'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const { id } = world.requireAccount(phoneOf.manager)
  return {
    '/pages/shop/selStaffManagement/selStaffManagement': { type: 'helpTheSingle' },
    '/pages/shop/staffInfo/staffInfo': { type: 'edit', id },
    '/pages/shop/newEmployeesForm/newEmployeesForm': { type: 'edit', id },
    '/pages/shop/departmentForm/departmentForm': { type: 'add' },
    '/pages/shop/selectDepartment/selectDepartment': { departmentID: 1 },
    '/pages/shop/selectJob/selectJob': { positionID: 5 },
    '/pages/shop/positionAuthority/positionAuthority': { fromPage: 'newEmployeesForm', accountID: id },
    '/pages/shop/transferCustomer/transferCustomer': { accountID: id },
    '/pages/management/authorityTransferVerify/authorityTransferVerify': { id },
  }
}
