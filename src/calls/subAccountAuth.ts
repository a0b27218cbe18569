import { idsFrom } from '@/model/rows'
import { namedOf } from '@/model/staff'
import { allAt, get, post, read, set } from '@/utils/call'
import { isRecord } from '@/utils/record'

/** Permissions that the boss can grant. */
export const rights = () => allAt(namedOf, 'subAccountAuth/authList')

const BUSINESS = 4
export const businessRights = () => allAt(namedOf, 'subAccountAuth/authList', { pid: BUSINESS })

export const positionRights = (positionID: string) =>
  read((sent) => idsFrom(isRecord(sent) ? sent.auth_ids : []), get('subAccountAuth/positionAuthInfo', { positionID }))

export const setRights = (form: { accountID: string; authIDs: number[]; departmentIDs: number[] }) =>
  set('subAccountAuth/setAuth', form)
export const setPositionRights = (form: { positionID: string; authIDs: number[] }) =>
  set('subAccountAuth/editPositionAuth', form)

/** Sends a code to the boss's phone, to confirm the transfer of the store. */
export const transferCode = () => post('subAccountAuth/transferAuthVerifyCode')
/** Success code of the transfer. */
const TRANSFERRED = 10005
export const transferStore = (form: { receiveID: number; code: string }) =>
  set('subAccountAuth/transferAuth', form, { success: TRANSFERRED })
