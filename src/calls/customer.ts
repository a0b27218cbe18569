import { blankTagGroup, customerFrom, sourcesFrom, statusesFrom, type Customer } from '@/model/customer'
import { browseGroupsFrom, followFrom, type Enclosure } from '@/model/customerFollow'
import type { changedCustomer, changedLead, newCustomer, newLead } from '@/model/customerForm'
import { intentionFrom, type BusinessType, type ChosenIntention } from '@/model/customerIntention'
import { recordLike, rowsLike } from '@/model/rows'
import { get, post, put, read, readOne, readRows, remove, rowsAt, set } from '@/utils/call'
import { isRecord } from '@/utils/record'

/** Query for lists of customers, leads and orders. Empty filters are ignored. */
export interface ListQuery {
  page?: number
  limit?: number
  keyword?: string
  search?: Record<string, unknown>
  /** Field and direction; empty for the server's order. */
  order?: string[]
}

/** Lists with filters always need a keyword, even an empty one. */
export const withKeyword = (query?: ListQuery) => (query?.search ? { keyword: '', ...query } : query)

const listAt = (path: string) => (query?: ListQuery) =>
  readRows(customerFrom, post(`customer/${path}`, withKeyword(query)))

export const ownCustomers = listAt('list')
export const subordinateCustomers = listAt('subordinateList')
/** Customers of colleagues whom the account assists. */
export const assistedCustomers = listAt('assistantList')
export const pooledCustomers = listAt('poolList')

export const customerInfo = (id: number | string) => readOne(customerFrom, get('customer/info', { id }))

export const customerSources = () => read(sourcesFrom, get('customer/sourceList'))
export const customerStatusList = () => read(statusesFrom, get('customer/statusList'))
export const customerTagGroups = () => read((sent) => rowsLike(blankTagGroup, sent), get('customer/tagList'))

/** The customer or lead with this number, if any. */
export const customerWithPhone = (phone: string) =>
  read(
    (sent): Customer | undefined => (isRecord(sent) && sent.id ? customerFrom(sent) : undefined),
    post('customer/checkExists', { phone }),
  )

// Changes to a record. All calls use `customerID`, for leads as well.

export const addCustomer = (form: ReturnType<typeof newCustomer> | { name: string; phone: string }) =>
  post('customer/add', form)
/** Adds a customer to the pool, or for the colleague chosen by the boss. */
export const addPoolCustomer = (form: ReturnType<typeof newLead>) => post('customer/createPublicCustomer', form)
export const editCustomer = (form: ReturnType<typeof changedCustomer> | ReturnType<typeof changedLead>) =>
  put('customer/edit', form)
export const editCustomerTags = (customerID: number | string, tags: number[]) =>
  put('customer/editTag', { customerID, tags })
export const changeCustomerStatus = (customerID: number, status: number, reason?: string) =>
  put('customer/editStatus', { customerID, status, reason })
export const claimCustomer = (customerID: number) => set('customer/receiveCustomer', { customerID })
export const allocateCustomers = (customerIDs: number[], accountID: number) =>
  post('customer/distributionCustomer', { customerIDs, accountID })
export const recycleCustomer = (customerID: number) => put('customer/recoveryCustomer', { customerID })
export const deleteCustomer = (customerID: number) => remove('customer/del', { customerID })
export const linkAppUser = (customerID: number, userID: number | string) =>
  set('customer/associatedUser', { userID, customerID })

const PHONE_CALL = 1003

export const logPhoneCall = (customerID: number) =>
  post('customer/addActionLog', { actionCode: PHONE_CALL, customerID }, { quiet: true })
/** Records that the customer was opened, in the background. */
export const noteVisit = (customerID: number | string) =>
  put('customer/lastVisitInfo', undefined, { query: { customerID }, quiet: true })

// Follow-ups and reminders

export const followRecords = (query: { customerID: number | string; page: number; limit: number }) =>
  rowsAt(followFrom, 'customer/salesFollowList', query)
export const addFollowRecord = (record: {
  customerID: number
  followTime: number
  content: string
  enclosure: Enclosure[]
}) => post('customer/addFollowRecord', record)
export const deleteFollowRecord = (followID: number) => remove('customer/delFollowRecord', { followID })
export const addFollowTask = (task: { customerID: number; content: string; remindTime: number }) =>
  post('customer/createFollowTask', task)
export const addArrivalRemind = (visit: {
  customerID: number
  arrivalTime: number
  remindTime: number
  remark: string
}) => post('customer/addArrivalRemind', visit)

/** Models that the customer has viewed in the customers' app. */
export const browseRecords = (customerID: number | string) =>
  read(browseGroupsFrom, get('customer/browseRecords', { customerID }))

// Intentions

export const intentions = (query: {
  customerID: number | string
  page: number
  limit: number
  search?: { businessType: BusinessType }
}) => readRows(intentionFrom, post('customer/intentionList', query))
export const addIntention = (intention: Omit<ChosenIntention, 'carxingName'>) =>
  post('customer/addIntention', intention)

const blankTag = { id: 0, tag_name: '' }

/** Product names, for leads without a specific model. */
export const productTags = () => read((sent) => rowsLike(blankTag, sent), get('customer/intentionTagList'))
export const productTagsLike = (keyword: string) =>
  read(
    (sent) => (Array.isArray(sent) ? sent.filter((name) => typeof name === 'string') : []),
    get('customer/intentionSearch', { keyword }),
  )
export const addProductTag = (name: string) =>
  read((sent) => recordLike(blankTag, sent), post('customer/addIntentionTag', { name }))
export const deleteProductTag = (id: number) => remove('customer/delIntentionTag', { id })
