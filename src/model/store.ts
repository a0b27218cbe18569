import type { IdentityPapers } from './identity'
/** Another store, as lists name it. */
export const blankStoreRow = { id: 0, name: '' }

export type StoreRow = typeof blankStoreRow

/** A store near by, as it shows itself to others. */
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
  /** In metres. */
  distance: 0,
  /** The brands that it likes best. */
  brand_list: [{ id: 0, logo_image: '' }],
}

export type NearbyStore = typeof blankNearbyStore

/** What opens a store: who it belongs to, what it is, and its papers. */
export interface NewStore extends IdentityPapers {
  /** A dealer (0), who sells new cars (1) or used ones (2), or a car-source provider (1), who has no further kind. */
  is_resource: 0 | 1 | ''
  shop_type: 1 | 2 | ''
  enterprise_phone: string
  license_number: string
  license_image: string
  zhenmen_image: string
}
