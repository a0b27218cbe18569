import { isRecord } from '@/utils/record'
import { dayText } from '@/utils/times'
import { postText } from './post'
import { recordLike, rowsLike } from './rows'

/** What a store's own page shows its customers. Amounts are in yuan, times in Unix seconds. */
export const blankShownBrand = { name: '', logo_image: '' }

export const blankShownCar = {
  id: 0,
  fullname: '',
  fengmian_image: '',
  /** The guide price. */
  price: 0,
  /** Against it, and the car by itself. */
  price_info: { differ: 0, calc: { luodi: 0 } },
}

export type ShownCar = typeof blankShownCar

const blankDynamic = { id: 0, context: '', images: '', createtime: 0 }

const dynamicOf = (sent: unknown) => {
  const { id, context, images, createtime } = recordLike(blankDynamic, sent)
  return { id, text: postText({ content: context }), images: images.split(',').filter(Boolean), createtime }
}

/** What a store has told its customers, by the days on which it did, in the server's order. */
export function dynamicsFrom(sent: unknown) {
  const rows = rowsLike({ id: 0 }, isRecord(sent) ? sent.list : []).map(dynamicOf)
  const days = new Map<string, typeof rows>()
  for (const row of rows) {
    const day = dayText(row.createtime)
    days.set(day, [...(days.get(day) ?? []), row])
  }
  return [...days].map(([day, posts]) => ({ day, posts }))
}
