import { accountFrom } from '@/model/account'
import { blankStoreRow } from '@/model/store'
import { pageLike } from '@/model/rows'
import { get, post, read } from '@/utils/call'

/** Who signs in or has forgotten the password has no token yet. */
const open = { noNeedToken: true }

/** The token that an account works with from now on; refusals can bring one too. */
export type Admission = { token?: string } | null

export const ownAccount = () => read(accountFrom, get('auth/userInfo'))

export const sendSignInCode = (phone: string) => post('auth/loginSms', { phone }, open)
export const sendRegisterCode = (phone: string) => post('auth/registerSms', { phone }, open)
export const sendResetCode = (phone: string) => post('auth/resetSms', { phone }, open)

export const signIn = (proof: object) => post<Admission>('auth/login', proof, open)
export const register = (person: object) => post<Admission>('auth/register', person, open)

/** A new password for who proves by a code that the number is theirs. */
export const resetPassword = (form: object) => post('auth/reset', form, open)
export const changePassword = (form: object) => post('auth/changePassword', form)

export const createStore = (store: object) => post('auth/createShop', store)

export const storesNamed = (keyword: string, limit: number) =>
  read((sent) => pageLike(blankStoreRow, sent) ?? [], get('auth/shopList', { page: 1, limit, keyword }))

export const joinStore = (request: object) => post('auth/joinToShop', request)

interface Verdict {
  /** Who asks to join the store. */
  id: number | string
  operate: 1 | 2
  department_id?: number | string
  position_id?: number | string
  reason?: string
}

/** The boss takes somebody in (1), at his place, or refuses him (2). */
export const answerApplicant = (verdict: Verdict) => post('auth/audit', verdict)
