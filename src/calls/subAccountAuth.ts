import { idsFrom } from '@/model/rows'
import { namedOf } from '@/model/staff'
import { allAt, get, post, read, set } from '@/utils/call'
import { isRecord } from '@/utils/record'

/** What staff may do, as the boss ticks it. */
export const rights = () => allAt(namedOf, 'subAccountAuth/authList')

const BUSINESS = 4
export const businessRights = () => allAt(namedOf, 'subAccountAuth/authList', { pid: BUSINESS })

export const positionRights = (positionID: string) =>
  read((sent) => idsFrom(isRecord(sent) ? sent.auth_ids : []), get('subAccountAuth/positionAuthInfo', { positionID }))

export const setRights = (form: { accountID: string; authIDs: number[]; departmentIDs: number[] }) =>
  set('subAccountAuth/setAuth', form)
export const setPositionRights = (form: { positionID: string; authIDs: number[] }) =>
  set('subAccountAuth/editPositionAuth', form)

/** The code that goes to the boss's own phone before the store passes on. */
export const transferCode = () => post('subAccountAuth/transferAuthVerifyCode')
/** The only answer that says the store has passed on. */
const TRANSFERRED = 10005
export const transferStore = (form: { receiveID: number; code: string }) =>
  set('subAccountAuth/transferAuth', form, { success: TRANSFERRED })
