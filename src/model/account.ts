import { isRecord } from '@/utils/record'
import type { StoreProfile } from './storeProfile'

/** -1 nothing handed in, 0 under review, 1 passed, 2 refused, 3 partly passed (company papers only). */
export type ReviewState = -1 | 0 | 1 | 2 | 3

/** Shown as the server wrote it: a number, or its text. */
type Figure = number | string

export interface Identity {
  op_idcard_status: ReviewState
  /** Why the papers were refused. */
  op_idcard_bohui_reason?: string
  op_idcard_number?: string
  op_idcard_zheng_image?: string
  op_idcard_fan_image?: string
}

export interface OwnStore extends StoreProfile {
  id: number
  addr: string
  /** 0 a dealer, 1 a car-source provider. */
  is_resource: 0 | 1
  shop_type?: number
  /** Which certification mark the store carries: 0 none, up to 3. */
  authentication_type: number
  renzheng_status: ReviewState
  renzheng_bohui_reason?: string
  /** Coins, and what they are worth in yuan. */
  shopcoin: Figure
  money: Figure
  /** Yuan that withdrawals, rebates and commissions are paid from. */
  balance: Figure
  shopstar: Figure
  shop_nature: string
  /** Account of the store's boss. */
  manager_id: number
  /** "1" when a company bank account is bound. */
  gongzhang: string
  gongzhang_name?: string
  gongzhang_number?: string
  gongzhang_bank_name?: string
  cp_fullname?: string
  cp_shehui_number?: string
  cp_zhuce_addr?: string
  cp_zhizhao_image?: string
  cp_menmian_image?: string
  comments_people_count?: Figure
  guarantee_order_count?: Figure
  poolLevel?: { level_type_text: string; icon_path: string } | null
  main_business?: string
  /** 1 for a store in the joint operation. */
  lianying?: number
}

/** The signed-in account. After a sign-out the phone keeps an empty record, so anything can be missing. */
export interface AccountRecord {
  id?: number
  name?: string
  phone?: string
  head_image?: string
  /** Not empty when the account has a password. */
  password?: string
  position_id?: number
  position?: { name: string } | null
  shop_id?: number
  /** Nothing until identity papers were handed in. */
  info?: Identity | null
  auth?: { auth_ids?: Figure[]; department_ids?: Figure[] } | null
  scoreTip?: { identity: Figure | boolean; score: Figure } | null
  month_trust_score?: Figure
  month_ability_score?: Figure
  shop?: OwnStore | null
}

const STORE_BOSS = 1

export const isBoss = (account: AccountRecord | null) => account?.position_id === STORE_BOSS
export const isDealer = (account: AccountRecord | null) => account?.shop?.is_resource === 0
export const isProvider = (account: AccountRecord | null) => account?.shop?.is_resource === 1

/** Ids and states may come as text: they become numbers here, so that pages can compare them. */
export function accountFrom(sent: AccountRecord): AccountRecord {
  const account = withNumbers(sent, ['id', 'position_id', 'shop_id'])
  if (sent.info) account.info = withNumbers(sent.info, ['op_idcard_status'])
  if (sent.shop) {
    const states = ['is_resource', 'shop_type', 'authentication_type', 'renzheng_status', 'lianying'] as const
    account.shop = withNumbers(sent.shop, ['id', 'manager_id', ...states])
  }
  return account
}

function withNumbers<Of extends object>(record: Of, keys: (keyof Of)[]): Of {
  const texts = keys.filter((key) => typeof record[key] === 'string' && /^-?\d+$/.test(record[key]))
  return { ...record, ...Object.fromEntries(texts.map((key) => [key, Number(record[key])])) }
}

export const isAccount = (value: unknown): value is AccountRecord => isRecord(value)
