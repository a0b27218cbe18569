import { applicationOf, type ApplicationType } from '@/model/application'
import { rights, type RightName } from '@/model/rights'
import { recordLike } from '@/model/rows'
import type { newOrder } from '@/model/sale'
import { departmentStaffOf, namedOf, subAccountOf } from '@/model/staff'
import { allAt, get, post, put, read, readOne, remove, set } from '@/utils/call'

const blankReminders = { voice_reminder: 0, sms_reminder: 0, official_account_reminder: 0 }

/** How the account is notified of orders, 1 for each enabled way. Also contains its other notification settings. */
export const remindersOn = (options?: { quiet: true }) =>
  read((sent) => recordLike(blankReminders, sent), get('subAccount/setting', undefined, options))

/** `push`: notifications while the app is closed. */
export const switchNotice = (key: string, on: boolean, settingType?: 'push') =>
  set('subAccount/editSetting', { key, value: on ? 1 : 0, ...(settingType && { settingType }) })

export const staffByDepartment = (keyword = '') => allAt(departmentStaffOf, 'subAccount/getAccountList', { keyword })

/** A staff account of any store. */
export const staffAccount = (id: number | string) => readOne(subAccountOf, get('subAccount/accountInfoV2', { id }))

export const hasFollowed = (accountID: number | string) =>
  read((sent) => recordLike({ hasFollow: false }, sent).hasFollow, get('subAccount/hasFollow', { accountID }))

const blankMember = { id: 0, name: '', head_image: '' }
/** Employees of a department; 0 for the whole company. */
export const departmentStaff = (id: number) =>
  allAt((sent) => recordLike(blankMember, sent), 'subAccount/departmentAccountList', { id })

export const subordinates = () => allAt(namedOf, 'subAccount/subordinateList')

export const departments = () => allAt(namedOf, 'subAccount/departmentList')
export const addDepartment = (name: string) => post('subAccount/addDepartment', { name })
export const renameDepartment = (departmentID: number, name: string) =>
  put('subAccount/editDepartment', { departmentID, name })
export const deleteDepartment = (departmentID: number) => remove('subAccount/delDepartment', { departmentID })

export const positions = () => allAt(namedOf, 'subAccount/positionList')

/** Sends a code to the phone of a new employee. */
export const staffCode = (phone: string) => post('subAccount/sendVerificationCode', { phone })
interface StaffForm {
  name: string
  phone: string
  password: string
  code: string
}
interface StaffPosition {
  accountID: string
  headImage: string
  departmentID: number | string
  positionID: number | string
  is_quit: boolean
}
/** For invited employees, who may not have an account yet. */
export const registerStaff = (form: StaffForm & { shopID: unknown; avatar: string; uni_client_id: string }) =>
  post('subAccount/applicationRegister', form, { noNeedToken: true })
/** QR code of the registration page. */
export const registerCode = () => read((sent) => recordLike({ url: '' }, sent).url, get('subAccount/registerQrcode'))
export const addStaff = (form: StaffForm & StaffPosition) => post('subAccount/addAccount', form)
export const editStaff = (form: StaffForm & StaffPosition) => set('subAccount/editAccount', form)

/** Numbers of orders and partners that an employee has to hand over before leaving. */
export const unfinishedBusiness = (accountID: number | string) =>
  read((sent) => recordLike({ orderNum: 0, partnerNum: 0 }, sent), get('subAccount/hasResource', { accountID }))
export const quitStaff = (accountID: number | string) => set('subAccount/quit', { accountID })

interface Transfer {
  originalAccountID: number | string
  accountID: number | string
}

/** Transfers everything to a colleague. */
export const transferAllBusiness = (form: Transfer & { remark: string }) => post('subAccount/batchTransferV2', form)

/** Transfers single records to a colleague. */
export const transferBusiness = (form: Transfer & { type: string; relationIDs: string[] }) =>
  post('subAccount/transfer', form)

interface Rebate {
  commission: number | string
  commissionUserID?: number
  couponRecordID?: number
}

export const askBoss = (
  type: ApplicationType,
  relationID: number | string,
  param?: ReturnType<typeof newOrder> | Rebate | { authID: number },
) => post('subAccount/businessApply', { type, relationID, ...(param && { param }) })

export const askForRight = (right: RightName) =>
  askBoss('permission_application', rights[right], { authID: rights[right] })

/** Number of orders for a phone number that wait for the boss's approval. */
export const pendingOrders = (phone: string) =>
  read(
    (sent) => recordLike({ applyCount: 0 }, sent).applyCount,
    post('subAccount/businessHasApply', { phone, type: 'user_order_audit' }),
  )

export const application = (id: number | string) => readOne(applicationOf, get('subAccount/applyInfo', { id }))

/** The request for a guarantee order's deposit; id 0 if there is none. */
export const depositRequest = (relationID: number | string) =>
  read(applicationOf, get('subAccount/applyInfo', { type: 'guarantee_pay', relationID }))

/** `param`: the boss's additions, such as the rebate paid. */
export const approveRequest = (id: number | string, param?: Rebate) =>
  post('subAccount/agreeBusinessApply', { id, ...(param && { param }) })
export const refuseRequest = (id: number | string, reason: string) =>
  set('subAccount/refuseBusinessApply', { id, reason })
