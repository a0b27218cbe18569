import { recordLike } from '@/model/rows'
import { allAt, get, readOne } from '@/utils/call'

/** Department, employee and period of a report. 0 means all. */
export interface ReportScope {
  departmentID: number
  subAccountID: number
  dateType: number
}

interface Counts {
  brief: Record<string, number>
  followup: Record<string, number>
  card: Record<string, number>
}
const blankCounts: Counts = { brief: {}, followup: {}, card: {} }

export const saleCounts = ({ departmentID, subAccountID, dateType }: ReportScope) =>
  readOne((sent) => recordLike(blankCounts, sent), get('saleReport', { departmentID, subAccountID, dateType }))

const blankRanked = { head_image: '', name: '', department: { name: '' }, stats_num: 0 }

/** Staff by number of activities, highest first. */
export const saleRanking = (departmentID: number, dateType: number, type: string) =>
  allAt((sent) => recordLike(blankRanked, sent), 'saleReport/rank', { departmentID, dateType, type })

const blankDetail = {
  top: { total: 0, range_total: 0, range_total_ring_ratio: '', range_total2: 0, range_total_ring_ratio2: '' },
  chart: { bottom: [''], series: [{ name: '', data: [0] }] },
  pie_chart: [{ name: '', value: 0 }],
}

const statsQuery = ({ departmentID, subAccountID, dateType }: ReportScope, type: string) => ({
  departmentID,
  subAccountID,
  dateType,
  type,
})

export const saleDetail = (scope: ReportScope, type: string) =>
  readOne((sent) => recordLike(blankDetail, sent), get('saleReport/detail', statsQuery(scope, type)))

interface Table {
  /** Column titles by field. */
  header: Record<string, string>
  data: Record<string, string | number | null>[]
}
const blankTable: Table = { header: {}, data: [{}] }

export const saleTable = (scope: ReportScope, type: string) =>
  readOne((sent) => recordLike(blankTable, sent), get('saleReport/statsList', statsQuery(scope, type)))
