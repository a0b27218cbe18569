import { JhalfHiddenPhone } from '@/utils/Jtools/texts'
import { fromJson, isRecord } from '@/utils/record'
import { listFrom, recordLike, rowsLike } from './rows'

/** A customer's tag, as passed between the customer's page, the tags page and the forms. */
export interface TagChoice {
  groupName: string
  groupID: number
  id: number
  name: string
  /** #rrggbb, the colour of its group. */
  color_val: string
}

interface TagGroup {
  id: number
  name: string
  color_val: string
  tag: { id: number; name: string }[]
}

export interface CustomerSource {
  id: number | string
  name: string
}

export interface CustomerStatus {
  id: number
  value: string
  explain: string
}

const blankCustomer = {
  id: 0,
  /** 1 lead, 0 customer. A lead that becomes a customer keeps its record. */
  is_temporary: 0,
  customer_name: '',
  phone: '',
  wechat: '',
  /** 1 to 4 for customers, the stage for leads; see `customerStatuses` and `leadStages`. */
  status: 0,
  /** Key of the source. */
  source: '',
  /** 1 typed in by staff, 2 added by the system. */
  create_source: 0,
  recommender: '',
  recommender_type: 0,
  remark: '',
  attachment: [{ id: 0, file_path: '' }],
  /** The owner; 0 in the pool. */
  sub_account_id: 0,
  sub_account_name: '',
  assistant_sub_account_id: 0,
  assistant_sub_account_name: '',
  /** Account in the customers' app; 0 if there is none. */
  user_id: 0,
  /** Names of the products that interested them as a lead, separated by commas. */
  intention: '',
  /** Times are in Unix seconds; 0 for never. */
  last_follow_time: 0,
  last_action_log: { create_time: 0, action_explain: '' },
  last_intention: { create_time: 0 },
  info_last_visit_time: 0,
  info_first_visit_time: 0,
  intention_count: 0,
  create_time: 0,
  update_time: 0,
}

export type Customer = typeof blankCustomer & { status_text: string; source_text: string; tag: TagChoice[] }

export const blankTagGroup: TagGroup = { id: 0, name: '', color_val: '', tag: [{ id: 0, name: '' }] }

const textOf = (sent: unknown): string => (isRecord(sent) ? textOf(sent.value) : typeof sent === 'string' ? sent : '')

/** In lists, tags have only a name and a colour. */
function tagFrom(sent: unknown): TagChoice {
  const { id, tag_id, name, color_val, group_id, group_name } = recordLike(
    { id: 0, tag_id: 0, name: '', color_val: '', group_id: 0, group_name: '' },
    sent,
  )
  return { id: tag_id || id, name, color_val, groupID: group_id, groupName: group_name }
}

/** Normalizes a customer or lead from any call. */
export function customerFrom(sent: unknown): Customer {
  const given = isRecord(sent) ? sent : {}
  const record = recordLike(blankCustomer, {
    ...given,
    sub_account_name: given.sub_account_name || (isRecord(given.subAccount) ? given.subAccount.name : ''),
  })
  return {
    ...record,
    status_text: textOf(given.status_text) || textOf(given.statusText),
    source_text: textOf(given.source_text) || textOf(given.sourceText),
    tag: [given.tag, given.tags].flatMap(listFrom).filter(isRecord).map(tagFrom),
  }
}

/** These groups exclude each other. */
const exclusiveGroups = ['客户意向度', '无效客户']

/** Toggles a tag. A group allows one tag at most, and tags of an excluded group are removed. */
export function tapTag(
  chosen: TagChoice[],
  groups: TagGroup[],
  group: TagGroup,
  { id, name }: TagGroup['tag'][number],
) {
  if (chosen.some((tag) => tag.id === id)) return chosen.filter((tag) => tag.id !== id)
  const isExcluded = (other: TagGroup) => exclusiveGroups.includes(group.name) && exclusiveGroups.includes(other.name)
  const replaced = groups.filter((other) => other === group || isExcluded(other))
  const replacedIds = new Set(replaced.flatMap(({ tag }) => tag.map((one) => one.id)))
  const others = chosen.filter((tag) => !replacedIds.has(tag.id))
  return [...others, { groupName: group.name, groupID: group.id, id, name, color_val: group.color_val }]
}

/** Tags from a page's address. */
export const tagsFromQuery = (text: string | undefined): TagChoice[] =>
  rowsLike({ groupName: '', groupID: 0, id: 0, name: '', color_val: '' }, fromJson(text))

/** The server sends sources and statuses as one object, by id. With consecutive ids it becomes an array. */
const entriesOf = (sent: unknown) =>
  Array.isArray(sent)
    ? sent.map((entry, index) => [String(index), entry as unknown] as const)
    : Object.entries(isRecord(sent) ? sent : {})

export const sourcesFrom = (sent: unknown): CustomerSource[] =>
  entriesOf(sent).flatMap(([id, name]) => (typeof name === 'string' && name ? [{ id, name }] : []))

export const statusesFrom = (sent: unknown): CustomerStatus[] =>
  entriesOf(sent).map(([id, entry]) => ({ id: Number(id), ...recordLike({ value: '', explain: '' }, entry) }))

// Status

export const LOST = 4

export const customerStatuses = [
  { id: 1, name: '潜在客户', colour: 'yellow' },
  { id: 2, name: '忠诚客户', colour: 'blue' },
  { id: 3, name: '成交客户', colour: 'green' },
  { id: LOST, name: '战败客户', colour: 'red' },
] as const

export const lossReasons = [
  'E 撤销 工作 交友',
  'F 微信拒加 电话拒接',
  'G 留言误解 不需要',
  'X 已购其他产品',
  'R 放弃购车',
]

export const INVALID = 7

/** A lead has passed all stages before its current one. */
export const leadStages = [
  { value: 0, name: '待联系' },
  { value: 5, name: '明确意向' },
  { value: 6, name: '加微信' },
] as const

/** Number of highlighted stages. */
export const stagesReached = (status: number) => Math.max(1, leadStages.findIndex(({ value }) => value === status) + 1)

export const isLead = ({ is_temporary }: Pick<Customer, 'is_temporary'>) => is_temporary === 1

/** Status text with a coloured dot, in lists. */
export interface RecordState {
  colour: 'yellow' | 'blue' | 'green' | 'red'
  text: string
}

/** For the owner: whether the record was followed up. */
export const followState = ({ status_text, last_follow_time }: Customer): RecordState | undefined =>
  !status_text
    ? undefined
    : last_follow_time > 0
      ? { colour: 'green', text: '已跟进' }
      : { colour: 'yellow', text: '未跟进' }

/** For other viewers: the status. */
export const statusState = (record: Customer): RecordState | undefined =>
  record.status_text
    ? {
        colour: (!isLead(record) && customerStatuses.find(({ id }) => id === record.status)?.colour) || 'green',
        text: record.status_text,
      }
    : undefined

/** 新 until the record has been opened, 重 if an intention was added since. */
export function visitMark({ info_last_visit_time, last_intention }: Customer): '新' | '重' | '' {
  if (info_last_visit_time <= 0) return '新'
  return info_last_visit_time < last_intention.create_time ? '重' : ''
}

/** For the lead search: disappears for good with the first visit. */
export function firstVisitMark({ info_first_visit_time, intention_count }: Customer): '新' | '重' | '' {
  if (info_first_visit_time > 0) return ''
  return intention_count > 1 ? '重' : '新'
}

// Permissions

export interface Viewer {
  /** The signed-in account. */
  id: number
  isBoss: boolean
}

type Staffed = Pick<Customer, 'sub_account_id' | 'assistant_sub_account_id'>

export const isOwner = ({ sub_account_id }: Pick<Customer, 'sub_account_id'>, { id }: Viewer) =>
  id > 0 && sub_account_id === id

const isAssistant = ({ assistant_sub_account_id }: Staffed, { id }: Viewer) => id > 0 && assistant_sub_account_id === id

/** Whether the full phone number and the WeChat id are visible. */
export const canSeeContact = (customer: Staffed, viewer: Viewer) =>
  viewer.isBoss || isOwner(customer, viewer) || isAssistant(customer, viewer)

export const phoneFor = (customer: Staffed & { phone: string }, viewer: Viewer) =>
  canSeeContact(customer, viewer) ? customer.phone : JhalfHiddenPhone(customer.phone)

export const wechatFor = (customer: Staffed & { wechat: string }, viewer: Viewer) =>
  canSeeContact(customer, viewer) ? customer.wechat || '--' : '***'

/** Contact details as shown on the page. */
export interface Contact {
  phone: string
  /** Empty: not shown at all. */
  wechat: string
  canCopyPhone: boolean
  canCopyWechat: boolean
}

export function customerContact(customer: Staffed & { phone: string; wechat: string }, viewer: Viewer): Contact {
  const open = canSeeContact(customer, viewer)
  return {
    phone: phoneFor(customer, viewer),
    wechat: wechatFor(customer, viewer),
    canCopyPhone: open,
    canCopyWechat: open && customer.wechat !== '',
  }
}

/** In the pool, only the boss sees the phone number, and nobody the WeChat id. Otherwise everybody sees both. */
export function leadContact({ phone, wechat }: Pick<Customer, 'phone' | 'wechat'>, viewer: Viewer, fromPool: boolean) {
  const open = !fromPool || viewer.isBoss
  return {
    phone: open ? phone : JhalfHiddenPhone(phone),
    wechat: fromPool ? '' : wechat || '--',
    canCopyPhone: open,
    canCopyWechat: !fromPool && wechat !== '',
  } satisfies Contact
}

export const WECHAT = /^[a-zA-Z][-_a-zA-Z0-9]{5,19}$/

declare module '@/runtime/bus' {
  interface BusEvents {
    /** Reload lists and details that show a record. */
    refreshMyCustomer: undefined
    refreshPublicCustomer: undefined
    refreshCustomerDetail: undefined
    refreshCustomerFollow: undefined
    refreshFollow: undefined
    refreshProduct: undefined
    refreshClue: undefined
    refreshPublicClue: undefined
    refreshClueDetail: undefined
    refreshClueFollow: undefined
    refreshClueBatch: undefined
    formTagsConfirm: TagChoice[]
    formSourceConfirm: CustomerSource
    /** Names of the products that a lead asked for. */
    formLikeProduct: string[]
    /** Text of a sales script. */
    salesTemplate: string
    emitOrderFormNew: Customer
    emitOrderFormUsed: Customer
    emitOrderFormDisplace: Customer
  }
}
