import { recordLike } from './rows'

/** A store's public profile. */
const blankShopDetail = {
  id: 0,
  name: '',
  /** 1 for a store in the joint operation. */
  lianying: 0,
  /** Contact person. */
  op_name: '',
  op_phone: '',
  /** The full address, and its parts. */
  addr: '',
  addr_province: '',
  addr_city: '',
  addr_area: '',
  addr_detail: '',
  addr_longitude: '',
  addr_latitude: '',
  /** Verified papers: 0 none, 1 identity card, 2 also the licence, 3 also the store itself. */
  authentication_type: 0,
  jieshao_str: '',
  /** Photos of the store's front, by its boss and by the platform. */
  collect_zhenmen_image: '',
  cp_menmian_image: '',
  /** Rating out of five, and the number of dealers who rated. */
  shopstar: 0,
  comments_people_count: 0,
  guarantee_order_count: 0,
  main_business: '',
  createtime: 0,
  cp_desc: '',
  shop_head_image: '',
  /** The manager's account. */
  manager: { id: 0, phone: '' },
}

export type ShopDetail = typeof blankShopDetail

export const shopDetailOf = (sent: unknown): ShopDetail => recordLike(blankShopDetail, sent)

export const shopKind = ({ lianying }: Pick<ShopDetail, 'lianying'>) => (lianying === 1 ? '联营店' : '认证店')
