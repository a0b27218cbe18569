import { isRecord } from '@/utils/record'
import { recordLike } from './rows'

const blankErshouche = {
  id: 0,
  number: '',
  /** Publication date as text. */
  thetime: '',
  jiaoyi_status: 0,
  /** 1 if the seller was rewarded, with `fanyong_coin` coins. */
  fanyong_status: 0,
  fanyong_coin: 0,
  jiaoyi_lianxiren: '',
  jiaoyi_phone: '',
  shop_name: '',
  shop_phone: '',
  shops: { shop_id: 0 },
  user_id: 0,
  car_full_name: '',
  /** Kilometres. */
  xincheng: 0,
  shangpai_date: '',
  car_addr_province: '',
  car_addr_city: '',
  shangpai_province: '',
  shangpai_city: '',
  /** 1 if the car can be inspected at the seller's home. */
  isshangmen: 0,
  car_gaiguang: '',
  remark: '',
}

/** A private seller's car that the platform has assigned to a store. */
export type Ershouche = typeof blankErshouche & { images: string[] }

/** `images` is a comma-separated string on the server. */
export function ershoucheOf(sent: unknown): Ershouche | undefined {
  if (!isRecord(sent)) return undefined
  const images = typeof sent.images === 'string' ? sent.images.split(',').filter(Boolean) : []
  return { ...recordLike(blankErshouche, sent), images }
}

/** Indexed by `jiaoyi_status`. */
export const tradeStates = ['未联系', '已联系', '已成交', '已失效']
const [CONTACTED, LAPSED] = [1, 3]

export const canChangeState = ({ jiaoyi_status }: Ershouche) => jiaoyi_status <= CONTACTED
export const canReward = ({ fanyong_status, jiaoyi_status }: Ershouche) =>
  fanyong_status !== 1 && jiaoyi_status !== LAPSED
