import { blankTagGroup, customerFrom, sourcesFrom, statusesFrom, type Customer } from '@/model/customer'
import { browseGroupsFrom, followFrom, type Enclosure } from '@/model/customerFollow'
import type { changedCustomer, changedLead, newCustomer, newLead } from '@/model/customerForm'
import { intentionFrom, type BusinessType, type ChosenIntention } from '@/model/customerIntention'
import { recordLike, rowsLike } from '@/model/rows'
import { isRecord } from '@/utils/record'
import { get, post, put, read, readOne, readRows, remove, rowsAt, set } from '@/utils/call'

/** What the lists of customers, leads and orders are asked. An empty text stands for no limit. */
export interface ListQuery {
  page?: number
  limit?: number
  keyword?: string
  search?: Record<string, unknown>
  /** Field and direction; empty for the server's own order. */
  order?: string[]
}

/** A list that can be narrowed says its word, also an empty one; others send none. */
export const narrowed = (query?: ListQuery) => (query?.search ? { keyword: '', ...query } : query)

const listAt = (path: string) => (query?: ListQuery) =>
  readRows(customerFrom, post(`customer/${path}`, narrowed(query)))

export const ownCustomers = listAt('list')
export const subordinateCustomers = listAt('subordinateList')
/** Those whom somebody else owns and the account helps with. */
export const assistedCustomers = listAt('assistantList')
export const pooledCustomers = listAt('poolList')

/** One record of either kind. */
export const customerInfo = (id: number | string) => readOne(customerFrom, get('customer/info', { id }))

export const customerSources = () => read(sourcesFrom, get('customer/sourceList'))
export const customerStatusList = () => read(statusesFrom, get('customer/statusList'))
export const customerTagGroups = () => read((sent) => rowsLike(blankTagGroup, sent), get('customer/tagList'))

/** Whose customer or lead has this number; nothing when nobody's. */
export const customerWithPhone = (phone: string) =>
  read(
    (sent): Customer | undefined => (isRecord(sent) && sent.id ? customerFrom(sent) : undefined),
    post('customer/checkExists', { phone }),
  )

// The life of a record. All calls name it as `customerID`, also a lead.

export const addCustomer = (form: ReturnType<typeof newCustomer> | { name: string; phone: string }) =>
  post('customer/add', form)
/** Into the pool, or for the colleague whom the boss has chosen. */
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
/** Somebody has looked at him. Nobody waits for the answer. */
export const noteVisit = (customerID: number | string) =>
  put('customer/lastVisitInfo', undefined, { query: { customerID }, quiet: true })

// What was done for him, and what comes next.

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

/** The models that he has looked at in his own app. */
export const browseRecords = (customerID: number | string) =>
  read(browseGroupsFrom, get('customer/browseRecords', { customerID }))

// What he wants.

export const intentions = (query: {
  customerID: number | string
  page: number
  limit: number
  search?: { businessType: BusinessType }
}) => readRows(intentionFrom, post('customer/intentionList', query))
export const addIntention = (intention: Omit<ChosenIntention, 'carxingName'>) =>
  post('customer/addIntention', intention)

const blankTag = { id: 0, tag_name: '' }

/** Names of products, for leads that have no model yet. */
export const productTags = () => read((sent) => rowsLike(blankTag, sent), get('customer/intentionTagList'))
export const productTagsLike = (keyword: string) =>
  read(
    (sent) => (Array.isArray(sent) ? sent.filter((name) => typeof name === 'string') : []),
    get('customer/intentionSearch', { keyword }),
  )
export const addProductTag = (name: string) =>
  read((sent) => recordLike(blankTag, sent), post('customer/addIntentionTag', { name }))
export const deleteProductTag = (id: number) => remove('customer/delIntentionTag', { id })
