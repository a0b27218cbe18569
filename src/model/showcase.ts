import { dayText } from '@/utils/times'
import { postText } from './post'
import { recordLike } from './rows'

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

/** Something that the store has told its customers, with its day. */
export function dynamicOf(sent: unknown) {
  const { id, context, images, createtime } = recordLike(blankDynamic, sent)
  return {
    id,
    text: postText({ content: context }),
    images: images.split(',').filter(Boolean),
    day: dayText(createtime),
  }
}
