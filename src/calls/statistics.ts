import type { Line, SalesStage } from '@/model/report'
import { recordLike } from '@/model/rows'
import { allAt, get, readOne } from '@/utils/call'

const blankWork = {
  clue_num: 0,
  customer_num: 0,
  partner_num: 0,
  contract_order_num: 0,
  /** Sales in yuan. */
  contract_order_total_amount: 0,
}

interface ReportQuery {
  /** The signed-in account, which determines the data that the server returns. */
  subAccountID: number
  departmentID: number
  searchTime: string
}

export const workReport = ({ subAccountID, departmentID, searchTime }: ReportQuery) =>
  readOne(
    (sent) => recordLike(blankWork, sent),
    get('statistics/businessReport', { subAccountID, departmentID, searchTime }),
  )

const blankStage: SalesStage = { name: '', goal: 0, done: 0 }
/** Stages of the sales funnel with their goals. */
export const workStages = (departmentID: number, dateType: number) =>
  allAt((sent) => recordLike(blankStage, sent), 'statistics/teamWorkChart', { departmentID, dateType })

const blankLine: Line = { name: '', data: {} }
const lineOf = (sent: unknown) => recordLike(blankLine, sent)

/** One line per department, or per employee of a department. */
export const workLines = (type: string, searchTime: string, departmentID: number) =>
  departmentID > 0
    ? allAt(lineOf, 'statistics/reportStaffLineChart', { type, searchTime, departmentID })
    : allAt(lineOf, 'statistics/reportDepartmentLineChart', { type, searchTime })

const blankRanking = {
  contract_order_deal_num: 0,
  contract_order_total_amount: 0,
  customer_avg_price: 0,
  list: [{ id: 0, head_image: '', name: '', department_name: '', total: 0 }],
}

export const workRanking = ({ subAccountID, departmentID, searchTime, type }: ReportQuery & { type: string }) =>
  readOne(
    (sent) => recordLike(blankRanking, sent),
    get('statistics/rankingList', { subAccountID, departmentID, searchTime, type }),
  )
