import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const { id, auth_ids, department_ids } = world.known('13800000027')
  return {
    '/pages/shop/selStaffManagement/selStaffManagement': { type: 'helpTheSingle' },
    '/pages/shop/staffInfo/staffInfo': { type: 'edit', id },
    '/pages/shop/newEmployeesForm/newEmployeesForm': { type: 'edit', id },
    '/pages/shop/departmentForm/departmentForm': { type: 'add' },
    '/pages/shop/selectDepartment/selectDepartment': { departmentID: 1 },
    '/pages/shop/selectJob/selectJob': { positionID: 5 },
    '/pages/shop/positionAuthority/positionAuthority': {
      fromPage: 'newEmployeesForm',
      accountID: id,
      authIDS: auth_ids,
      departmentIDS: department_ids,
    },
    '/pages/shop/transferCustomer/transferCustomer': { accountID: id },
    '/pages/management/authorityTransferVerify/authorityTransferVerify': { id },
  }
}
