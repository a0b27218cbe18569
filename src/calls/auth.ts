import { accountFrom } from '@/model/account'
import { pageLike, recordLike } from '@/model/rows'
import { blankStoreRow, type NewStore, type StoreRow } from '@/model/store'
import { get, getFor, post, postFor, read, readOne, set } from '@/utils/call'

/** Signing in and registering need no token. */
const withoutToken = { noNeedToken: true }

/** Codes of a sign-in that leads to another page than the home page. */
const outcomes = { 10005: 'register', 9990: 'openStore', 9991: 'waitForStore', 9992: 'waitForStore' } as const

/** Every answer may contain a new token, even a refusal. */
const authenticate = async (
  path: string,
  proof: Proof & { register_type?: 'login' | 'register' },
  options?: typeof withoutToken,
) => {
  const { sent, ...answer } = await postFor(outcomes, path, proof, options)
  return { ...answer, token: recordLike({ token: '' }, sent).token }
}

export const ownAccount = () => readOne(accountFrom, get('auth/userInfo'))

/** State of a request to join a store: accepted, or the server's message. Other errors are ignored. */
export async function joinVerdict() {
  const answer = await getFor(outcomes, 'auth/userInfo')
  if ('data' in answer) return { isIn: Boolean(accountFrom(answer.data)?.shop?.id), message: '' }
  return { isIn: false, message: answer.outcome === 'waitForStore' ? answer.failed : '' }
}

export const sendSignInCode = (phone: string) => post('auth/loginSms', { phone })
export const sendRegisterCode = (phone: string) => post('auth/registerSms', { phone }, withoutToken)

interface Proof {
  phone: string
  code?: string
  password?: string
  comfirm_password?: string
}
/** Id for push notifications to this phone. */
interface Reached {
  uni_client_id: string
}

export const signIn = (proof: Proof & Reached & { login_type: 'captcha' | 'password' }) =>
  authenticate('auth/login', proof, withoutToken)
export const register = (person: Proof & Reached & { register_type: 'register' }) =>
  authenticate('auth/register', person, withoutToken)
/** The code sent for signing in also registers a new number. */
export const registerByCode = (phone: string, code: string) =>
  authenticate('auth/register', { phone, code, register_type: 'login' })

/** Sets a new password with a code sent to the phone, signed in or not. */
export const resetPassword = (form: Proof, isSignedIn = false) => post('auth/reset', form, { noNeedToken: !isSignedIn })
export const sendResetCode = (phone: string, isSignedIn = false) =>
  post('auth/resetSms', { phone }, { noNeedToken: !isSignedIn })
export const changePassword = (form: Proof & { old_password: string }) => post('auth/changePassword', form)

export const createStore = (store: NewStore) => post('auth/createShop', store)

export const storesNamed = (keyword: string, limit: number) =>
  read((sent) => pageLike(blankStoreRow, sent) ?? [], get('auth/shopList', { page: 1, limit, keyword }))

export const joinStore = (request: { name: string; join_shop_id: StoreRow['id'] | ''; head_image: string }) =>
  post('auth/joinToShop', request)

interface Verdict {
  /** Applicant. */
  id: number | string
  operate: 1 | 2
  department_id?: number | string
  position_id?: number | string
  reason?: string
}

/** The boss accepts (1) an applicant, with department and position, or refuses them (2). */
export const answerApplicant = (verdict: Verdict) => set('auth/audit', verdict)
