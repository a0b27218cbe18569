import { accountFrom } from '@/model/account'
import { blankStoreRow } from '@/model/store'
import { pageLike, recordLike } from '@/model/rows'
import { get, post, postFor, read, readOne } from '@/utils/call'

/** Who signs in or registers has no token yet. */
const open = { noNeedToken: true }

/** Where a sign-in leads that does not open the app itself. */
const roads = { 10005: 'register', 9990: 'openStore', 9991: 'waitForStore', 9992: 'waitForStore' } as const

/** Any answer can bring the token that the account works with from now on, a refusal too. */
const admission = async (path: string, proof: object, how?: typeof open) => {
  const { sent, ...answer } = await postFor(roads, path, proof, how)
  return { ...answer, token: recordLike({ token: '' }, sent).token }
}

export const ownAccount = () => readOne(accountFrom, get('auth/userInfo'))

export const sendSignInCode = (phone: string) => post('auth/loginSms', { phone })
export const sendRegisterCode = (phone: string) => post('auth/registerSms', { phone }, open)

export const signIn = (proof: object) => admission('auth/login', proof, open)
export const register = (person: object) => admission('auth/register', person, open)
/** The code of a sign-in opens an account for a number that has none. */
export const registerByCode = (phone: string, code: string) =>
  admission('auth/register', { phone, code, register_type: 'login' })

/** A new password for who proves by a code that the number is theirs, signed in or not. */
export const resetPassword = (form: object, isSignedIn = false) =>
  post('auth/reset', form, { noNeedToken: !isSignedIn })
export const sendResetCode = (phone: string, isSignedIn = false) =>
  post('auth/resetSms', { phone }, { noNeedToken: !isSignedIn })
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
