import { applicationOf, type ApplicationType } from '@/model/application'
import { rights, type RightName } from '@/model/rights'
import { recordLike } from '@/model/rows'
import type { newOrder } from '@/model/sale'
import { departmentStaffOf, namedOf, subAccountOf } from '@/model/staff'
import { allAt, get, post, put, read, readOne, remove, set } from '@/utils/call'

const blankReminders = { voice_reminder: 0, sms_reminder: 0, official_account_reminder: 0 }

/** How an account hears of orders: 1 for each way that is on. Notices that it has switched stand there too. */
export const remindersOn = (how?: { quiet: true }) =>
  read((sent) => recordLike(blankReminders, sent), get('subAccount/setting', undefined, how))

/** `push` is for the notices that reach a phone while the app is closed. */
export const switchNotice = (key: string, on: boolean, settingType?: 'push') =>
  set('subAccount/editSetting', { key, value: on ? 1 : 0, ...(settingType && { settingType }) })

/** The staff of the own store by department. */
export const staffByDepartment = (keyword = '') => allAt(departmentStaffOf, 'subAccount/getAccountList', { keyword })

/** Anybody's staff account, also in another store. */
export const staffAccount = (id: number | string) => readOne(subAccountOf, get('subAccount/accountInfoV2', { id }))

/** Whether the account follows somebody. */
export const hasFollowed = (accountID: number | string) =>
  read((sent) => recordLike({ hasFollow: false }, sent).hasFollow, get('subAccount/hasFollow', { accountID }))

const blankMember = { id: 0, name: '', head_image: '' }
/** The people of one department; 0 stands for the whole company. */
export const departmentStaff = (id: number) =>
  allAt((sent) => recordLike(blankMember, sent), 'subAccount/departmentAccountList', { id })

/** Everybody who stands below the account. */
export const subordinates = () => allAt(namedOf, 'subAccount/subordinateList')

export const departments = () => allAt(namedOf, 'subAccount/departmentList')
export const addDepartment = (name: string) => post('subAccount/addDepartment', { name })
export const renameDepartment = (departmentID: number, name: string) =>
  put('subAccount/editDepartment', { departmentID, name })
export const deleteDepartment = (departmentID: number) => remove('subAccount/delDepartment', { departmentID })

export const positions = () => allAt(namedOf, 'subAccount/positionList')

/** The code that proves the phone of somebody who joins the store. */
export const staffCode = (phone: string) => post('subAccount/sendVerificationCode', { phone })
/** Who was invited registers himself, and may have no account yet. */
interface StaffForm {
  name: string
  phone: string
  password: string
  code: string
}
interface Place {
  accountID: string
  headImage: string
  departmentID: number | string
  positionID: number | string
  is_quit: boolean
}
export const registerStaff = (form: StaffForm & { shopID: unknown; avatar: string; uni_client_id: string }) =>
  post('subAccount/applicationRegister', form, { noNeedToken: true })
/** What leads to the page on which he does. */
export const registerCode = () => read((sent) => recordLike({ url: '' }, sent).url, get('subAccount/registerQrcode'))
export const addStaff = (form: StaffForm & Place) => post('subAccount/addAccount', form)
export const editStaff = (form: StaffForm & Place) => set('subAccount/editAccount', form)

/** What somebody must pass on before he can leave. */
export const unfinishedBusiness = (accountID: number | string) =>
  read((sent) => recordLike({ orderNum: 0, partnerNum: 0 }, sent), get('subAccount/hasResource', { accountID }))
export const quitStaff = (accountID: number | string) => set('subAccount/quit', { accountID })

interface HandOver {
  originalAccountID: number | string
  accountID: number | string
}

/** Everything that somebody holds passes to a colleague. */
export const handOverAll = (form: HandOver & { remark: string }) => post('subAccount/batchTransferV2', form)

/** One record passes to a colleague. */
export const handOver = (form: HandOver & { type: string; relationIDs: string[] }) => post('subAccount/transfer', form)

interface Rebate {
  commission: number | string
  commissionUserID?: number
  couponRecordID?: number
}

/** Asks the boss for what a staff account may not do by itself. */
export const askBoss = (
  type: ApplicationType,
  relationID: number | string,
  param?: ReturnType<typeof newOrder> | Rebate | { authID: number },
) => post('subAccount/businessApply', { type, relationID, ...(param && { param }) })

/** Asks the boss for a right of one's own. */
export const askForRight = (right: RightName) =>
  askBoss('permission_application', rights[right], { authID: rights[right] })

/** How many orders for a customer's phone number wait for the boss. */
export const pendingOrders = (phone: string) =>
  read(
    (sent) => recordLike({ applyCount: 0 }, sent).applyCount,
    post('subAccount/businessHasApply', { phone, type: 'user_order_audit' }),
  )

export const application = (id: number | string) => readOne(applicationOf, get('subAccount/applyInfo', { id }))

/** The request for the deposit of a guarantee order; its id is 0 when there is none. */
export const depositRequest = (relationID: number | string) =>
  read(applicationOf, get('subAccount/applyInfo', { type: 'guarantee_pay', relationID }))

/** `param` is what the boss adds, such as the rebate that he pays. */
export const agreeTo = (id: number | string, param?: Rebate) =>
  post('subAccount/agreeBusinessApply', { id, ...(param && { param }) })
export const refuseRequest = (id: number | string, reason: string) =>
  set('subAccount/refuseBusinessApply', { id, reason })
