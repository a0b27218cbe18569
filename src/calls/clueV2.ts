import { customerFrom } from '@/model/customer'
import { arrivalFrom } from '@/model/customerFollow'
import type { newLead } from '@/model/customerForm'
import { referredCustomerFrom } from '@/model/partner'
import { get, post, put, readOne, readRows, rowsAt, set, type Query } from '@/utils/call'
import { isRecord } from '@/utils/record'
import { withKeyword, type ListQuery } from './customer'

/** The server may omit `is_temporary` in these calls. */
const leadFrom = (sent: unknown) => customerFrom({ is_temporary: 1, ...(isRecord(sent) ? sent : {}) })

const listAt = (path: string) => (query?: ListQuery) => readRows(leadFrom, post(`clueV2/${path}`, withKeyword(query)))

export const ownLeads = listAt('list')
export const subordinateLeads = listAt('subordinateList')
export const pooledLeads = listAt('poolList')

export const leadInfo = (customerID: number | string) => readOne(leadFrom, get('clueV2/info', { customerID }))

/** Adds a lead to the pool, or for the colleague chosen by the boss. */
export const addLead = (form: ReturnType<typeof newLead>) => post('clueV2/createClue', form)
/** `status`: a stage, or 7 for an invalid lead, which needs a reason. */
export const changeLeadStage = (customerID: number, status: number, reason?: string) =>
  set('clueV2/editStatus', { customerID, status, reason })
export const allocateLeads = (clueIDs: number[], accountID: number) =>
  post('clueV2/distributionClue', { clueIDs, accountID })
/** Records that the owner has opened a new lead, in the background. */
export const noteFirstVisit = (customerID: number) => put('clueV2/firstVisitInfo', { customerID }, { quiet: true })

export const arrivalRemind = (arrivalID: number | string) =>
  readOne(arrivalFrom, get('clueV2/arrivalRemindInfo', { arrivalID }))
export const confirmArrival = (arrivalID: number | string) => set('clueV2/confirmArrival', { arrivalID })
export const notArrived = (arrivalID: number | string) => set('clueV2/notArrival', { arrivalID })

/** Leads and customers referred by a partner. */
export const referredCustomers = (query: Query & { user_id: number | string; keyword: string }) =>
  rowsAt(referredCustomerFrom, 'clueV2/partnerRecommendList', query)
