/** -1 not submitted, 0 under review, 1 approved, 2 rejected, 3 partly approved. */
export type Review = -1 | 0 | 1 | 2 | 3

export interface Identity {
  op_idcard_number: string
  op_idcard_zheng_image: string
  op_idcard_fan_image: string
  op_idcard_status: Review
  op_idcard_bohui_reason: string
}

export interface Account {
  id: number
  phone: string
  /** Salt and hash; empty while the account has no password. */
  secret: string
  name: string
  head_image: string
  shop_id: number
  position_id: number
  /** 0 if there is none. Use `moveTo` for changes, as reports need the previous department. */
  department_id: number
  info: Identity | null
  auth_ids: number[]
  department_ids: number[]
  month_trust_score: number
  month_ability_score: number
  /** Points that the app hasn't announced yet. */
  scoreTip: { identity: number; score: number } | null
  create_time: number
}

export interface Store {
  id: number
  name: string
  phone: string
  is_resource: 0 | 1
  shop_type: number
  shop_nature: '' | 'jointly' | 'directly'
  lianying: 0 | 1
  main_business: string
  manager_id: number
  addr_province: string
  addr_city: string
  addr_area: string
  addr_detail: string
  jieshao_str: string
  shop_head_image: string
  collect_zhenmen_image: string
  collect_jiewai_image: string
  collect_qiantai_image: string
  collect_zhanche_images: string
  collect_qiatan_image: string
  collect_yuangong_image: string
  renzheng_status: Review
  renzheng_bohui_reason: string
  cp_fullname: string
  cp_shehui_number: string
  cp_zhuce_addr: string
  cp_zhizhao_image: string
  cp_menmian_image: string
  authentication_type: 0 | 1 | 2 | 3
  shopcoin: number
  balance: number
  shopstar: number
  comments_people_count: number
  guarantee_order_count: number
  gongzhang_name: string
  gongzhang_number: string
  gongzhang_bank_name: string
  alipay: { nick_name: string; alipay_user_id: string } | null
  createtime: number
}

/** A user of the customers' app. */
export interface AppUser {
  id: number
  username: string
  phone: string
  avatar_image: string
  reg_region: string
}

export interface Advert {
  img_path: string
  name: string
  link: string
  /** 1 a web page, 2 a page of the app, 3 a web page of the platform. */
  link_type: 1 | 2 | 3
}

export interface StoredFile {
  type: string
  content: Buffer | string
}

export interface SentFile {
  field: string
  name: string
  type: string
  content: Buffer
}

/** One request as the app sent it; `body` keeps the order of its keys. */
export interface SentRequest {
  method: string
  path: string
  query: Record<string, unknown>
  body: unknown
  files: SentFile[]
  contentType: string
  time: number
}

/** A response that replaces the usual one. With only a delay, the usual response is sent later. */
export interface PlannedAnswer {
  code?: number
  message?: string
  data?: unknown
  /** HTTP status. */
  status?: number
  /** Milliseconds to wait before answering. */
  delay?: number
  /** Waits for this before answering. */
  until?: Promise<void>
  /** Sent unchanged instead of a JSON response. */
  body?: string
  /** Cuts the connection without an answer. */
  drop?: boolean
  /** Number of calls that get this response; 1 by default. */
  times?: number
}
