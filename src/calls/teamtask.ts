import { recordLike } from '@/model/rows'
import { blankDetail, blankMonth, noRates, type Funnel, type Rates } from '@/model/teamTask'
import { allAt, get, put, read, readOne, set } from '@/utils/call'

interface TaskList {
  /** 0 for the whole company. */
  department_id: number
  dateOrder: number
  turnoverOrder: number
}
const blankList = { list: [blankMonth] }

export const taskMonths = ({ department_id, dateOrder, turnoverOrder }: TaskList) =>
  read((sent) => recordLike(blankList, sent).list, get('teamtask', { department_id, dateOrder, turnoverOrder }))

export const setTurnover = (id: number, turnover: string) =>
  set('teamtask/turnover', undefined, { query: { id, turnover } })

export const taskDetail = (id: number, task_type: number) =>
  readOne((sent) => recordLike(blankDetail, sent), get('teamtask/detail', { id, task_type }))

export const saveTask = (id: number, { clue_num, customer_num, arrival_num, turnover }: Funnel) =>
  put('teamtask/update', { clue_num, customer_num, arrival_num, id, turnover })

const blankExecutor = {
  id: 0,
  department: { name: '' },
  account: { head_image: '', name: '', position: { name: '' } },
}
const executorOf = (sent: unknown) => recordLike(blankExecutor, sent)

export const taskDepartments = (shop_teamtask_id: string) =>
  allAt(executorOf, 'teamtask/departmentList', { shop_teamtask_id })

export const taskPeople = (shop_teamtask_id: string, task_department_id: string) =>
  allAt(executorOf, 'teamtask/departmentAccountList', { shop_teamtask_id, task_department_id })

export const storeRates = () => read((sent) => recordLike(noRates, sent), get('teamtask/getDefaultConversionRate'))

export const saveRates = ({ clue_to_customer, customer_to_arrival, arrival_to_turnover }: Rates) =>
  set('teamtask/conversionRate', { clue_to_customer, customer_to_arrival, arrival_to_turnover })
