import { recordLike } from './rows'

/** A store as it shows itself to anybody. */
const blankShopDetail = {
  id: 0,
  name: '',
  /** 1 for a store in the joint operation. */
  lianying: 0,
  /** Whom to call. */
  op_name: '',
  op_phone: '',
  /** The whole address, and its parts. */
  addr: '',
  addr_province: '',
  addr_city: '',
  addr_area: '',
  addr_detail: '',
  addr_longitude: '',
  addr_latitude: '',
  /** What was checked: 0 nothing, 1 the identity card, 2 the licence too, 3 the store itself as well. */
  authentication_type: 0,
  jieshao_str: '',
  /** Its front, as its boss and as the platform photographed it. */
  collect_zhenmen_image: '',
  cp_menmian_image: '',
  /** On a scale of five, and how many dealers stand behind it. */
  shopstar: 0,
  comments_people_count: 0,
  guarantee_order_count: 0,
  main_business: '',
  createtime: 0,
  cp_desc: '',
  shop_head_image: '',
  /** The account of who runs it. */
  manager: { id: 0, phone: '' },
}

export type ShopDetail = typeof blankShopDetail

export const shopDetailOf = (sent: unknown): ShopDetail => recordLike(blankShopDetail, sent)

export const shopKind = ({ lianying }: Pick<ShopDetail, 'lianying'>) => (lianying === 1 ? '联营店' : '认证店')
