import type { Fields } from '../../fields'
import { modelOf } from './models'

interface Named {
  pinpai_id: number
  chexi_id: number
  carxing_id: number
  price: number
}

/** Returns the filter of the market lists: brand, series, model, body type, price and keywords in the name. */
export function carFilter(query: Fields): (car: Named) => boolean {
  const [brand, series, id, kind] = ['pinpai_id', 'chexi_id', 'carxing_id', 'chexishuxing'].map((key) =>
    query.number(key),
  )
  const [from, to] = boundsIn(query, 'price[]')
  const words = query.text('keyword').trim().split(/\s+/)
  return ({ pinpai_id, chexi_id, carxing_id, price }) => {
    const model = modelOf(carxing_id)
    return (
      (!brand || pinpai_id === brand) &&
      (!series || chexi_id === series) &&
      (!id || carxing_id === id) &&
      (!kind || model?.chexishuxing === kind) &&
      price >= from &&
      price <= to &&
      words.every((word) => model?.fullname.includes(word))
    )
  }
}

/** Reads a range, sent as two values or as comma-separated text. An empty bound sets no limit. */
export function boundsIn(query: Fields, key: string): [from: number, to: number] {
  const [from, to] = query.list(key).length ? query.list(key).map(String) : query.text(key).split(',')
  return [Number(from) || 0, Number(to) || Infinity]
}
