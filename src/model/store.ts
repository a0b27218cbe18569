import type { IdentityPapers } from './identity'
/** Another store, in lists. */
export const blankStoreRow = { id: 0, name: '' }

export type StoreRow = typeof blankStoreRow

export const blankNearbyStore = {
  id: 0,
  name: '',
  shop_head_image: '',
  /** 1 for a store in the joint operation. */
  lianying: 0,
  addr_province: '',
  addr_city: '',
  addr_area: '',
  addr_detail: '',
  /** Metres. */
  distance: 0,
  /** Favourite brands. */
  brand_list: [{ id: 0, logo_image: '' }],
}

export type NearbyStore = typeof blankNearbyStore

/** Registration of a store: its owner, its type and its papers. */
export interface NewStore extends IdentityPapers {
  /** 0 dealer, with `shop_type` 1 for new or 2 for used cars; 1 car-source provider, without `shop_type`. */
  is_resource: 0 | 1 | ''
  shop_type: 1 | 2 | ''
  enterprise_phone: string
  license_number: string
  license_image: string
  zhenmen_image: string
}
