/** A new car on offer. Amounts are in yuan. */
export const blankSource = {
  id: 0,
  carxing: { fullname: '', fengmian_image: '' },
  /** The maker's guide price. */
  carxing_price: 0,
  purchase_price: 0,
  /** Against the guide price: below zero for a cheaper car. */
  discount: 0,
  color_name: '',
  interior_color_name: '',
  /** Cars left. */
  stock: 0,
  /** The staff account that offers it. */
  sub_account_id: 0,
  shop: { is_resource: 0 },
}

export type Source = typeof blankSource

/** A car that somebody looks for. */
export const blankFindCar = {
  id: 0,
  pinpai: { logo_image: '' },
  carxing: { fullname: '' },
  /** Colour outside and inside. */
  waiguan: '',
  neishi: '',
  releasetime: 0,
  /** Where the car may come from. */
  quyuyaoqiu: '',
  total_offer: 0,
  remark: '',
}

export type FindCar = typeof blankFindCar

export const blankSourceCounts = { newly_added_total: 0, on_sale_total: 0, total: 0 }

export type SourceCounts = typeof blankSourceCounts
