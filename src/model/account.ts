import { isRecord } from '@/utils/record'
import { idsFrom, partLike, recordLike } from './rows'

/** -1 not submitted, 0 under review, 1 approved, 2 rejected, 3 partly approved (company papers only). */
export type ReviewState = -1 | 0 | 1 | 2 | 3

const NOT_HANDED_IN: ReviewState = -1

const blankIdentity = {
  op_idcard_status: NOT_HANDED_IN as ReviewState,
  /** Reason for the rejection. */
  op_idcard_bohui_reason: '',
  op_idcard_number: '',
  op_idcard_zheng_image: '',
  op_idcard_fan_image: '',
}

export type Identity = typeof blankIdentity

const blankStore = {
  id: 0,
  name: '',
  phone: '',
  addr: '',
  addr_province: '',
  addr_city: '',
  addr_area: '',
  addr_detail: '',
  jieshao_str: '',
  shop_head_image: '',
  collect_zhenmen_image: '',
  collect_jiewai_image: '',
  collect_qiantai_image: '',
  collect_zhanche_images: '',
  collect_qiatan_image: '',
  collect_yuangong_image: '',
  /** 0 a dealer, 1 a car-source provider, -1 unknown. */
  is_resource: -1,
  shop_type: 0,
  /** Certification level: 0 (none) to 3. */
  authentication_type: 0,
  renzheng_status: NOT_HANDED_IN as ReviewState,
  renzheng_bohui_reason: '',
  /** Coins and their value in yuan. Text, as they are shown in the server's format. */
  shopcoin: '',
  money: '',
  /** Yuan available for withdrawals, rebates and commissions. */
  balance: '',
  shopstar: '',
  shop_nature: '',
  /** Account id of the store's boss. */
  manager_id: 0,
  /** "1" when a company bank account is bound. */
  gongzhang: '',
  gongzhang_name: '',
  gongzhang_number: '',
  gongzhang_bank_name: '',
  cp_fullname: '',
  cp_shehui_number: '',
  cp_zhuce_addr: '',
  cp_zhizhao_image: '',
  cp_menmian_image: '',
  comments_people_count: '',
  guarantee_order_count: '',
  poolLevel: { level_type_text: '', icon_path: '' },
  main_business: '',
  /** 1 for a store in the joint operation. */
  lianying: 0,
}

export type OwnStore = typeof blankStore

const blankPerson = {
  id: 0,
  name: '',
  phone: '',
  head_image: '',
  /** Not empty when the account has a password. */
  password: '',
  position_id: 0,
  shop_id: 0,
  month_trust_score: '',
  month_ability_score: '',
}

const blankTip = { identity: false, score: 0 }

/** The signed-in account. After a sign-out the phone keeps an empty record, so anything can be missing. */
export type AccountRecord = Partial<typeof blankPerson> & {
  position?: { name: string } | null
  /** Null until identity papers are submitted. */
  info?: Identity | null
  auth?: { auth_ids: number[]; department_ids: number[] } | null
  scoreTip?: typeof blankTip | null
  shop?: OwnStore | null
}

const STORE_BOSS = 1
const SALESPERSON = 5

export const isBoss = (account: AccountRecord | null) => account?.position_id === STORE_BOSS
export const hasSubordinates = (account: AccountRecord | null) => account?.position_id !== SALESPERSON
export const isDealer = (account: AccountRecord | null) => account?.shop?.is_resource === 0
export const isProvider = (account: AccountRecord | null) => account?.shop?.is_resource === 1

export const authFrom = (sent: Record<string, unknown>) => ({
  ...sent,
  auth_ids: idsFrom(sent.auth_ids),
  department_ids: idsFrom(sent.department_ids),
})

/** Normalizes an account from the server or from the phone's storage. */
export function accountFrom(sent: unknown): AccountRecord | null {
  if (!isRecord(sent)) return null
  const part = <Part>(key: string, reader: (given: Record<string, unknown>) => Part) => {
    const given = sent[key]
    return key in sent && { [key]: isRecord(given) ? reader(given) : null }
  }
  return {
    ...partLike(blankPerson, sent),
    ...part('position', (given) => recordLike({ name: '' }, given)),
    ...part('info', (given) => recordLike(blankIdentity, given)),
    ...part('auth', authFrom),
    ...part('scoreTip', (given) => recordLike(blankTip, given)),
    ...part('shop', (given) => recordLike(blankStore, given)),
  }
}
