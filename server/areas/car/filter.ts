import type { Fields } from '../../fields'
import { modelOf } from './models'

interface Named {
  pinpai_id: number
  chexi_id: number
  carxing_id: number
  price: number
}

/** Reads what the lists of the market filter by: brand, series, model, kind of car, price and words of the name. */
export function isWantedCar(query: Fields): (car: Named) => boolean {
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

/** A lower and an upper bound, sent as two values or joined by a comma; an empty one bounds nothing. */
export function boundsIn(query: Fields, key: string): [from: number, to: number] {
  const [from, to] = query.list(key).length ? query.list(key).map(String) : query.text(key).split(',')
  return [Number(from) || 0, Number(to) || Infinity]
}
