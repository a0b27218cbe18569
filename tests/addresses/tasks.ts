import { monthAt, taskOf } from '../../server/areas/teamtask'
import { phoneOf } from '../../server/people'
import { taskKinds } from '../../src/model/teamTask'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const { id: person, shop_id, department_id } = world.requireAccount(phoneOf.salesperson)
  const task = (type: number, of?: number) => taskOf(world, shop_id, monthAt(world), type, of).id
  return {
    '/pages/management/setTask/setTask': {
      id: task(taskKinds.person, person),
      type: taskKinds.person,
      departmentId: department_id,
      departmentName: '新车销售一部',
    },
    '/pages/management/chooseExecutor/chooseExecutor': {
      sid: task(taskKinds.company),
      did: task(taskKinds.department, department_id),
      name: '新车销售一部',
      type: 2,
    },
  }
}
