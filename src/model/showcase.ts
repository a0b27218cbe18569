import { dayText } from '@/utils/times'
import { postText } from './post'
import { recordLike } from './rows'

/** Data of a store's page for customers. Amounts in yuan, times in Unix seconds. */
export const blankShownBrand = { name: '', logo_image: '' }

export const blankShownCar = {
  id: 0,
  fullname: '',
  fengmian_image: '',
  /** Guide price. */
  price: 0,
  /** Difference from the guide price, and the price without extras. */
  price_info: { differ: 0, calc: { luodi: 0 } },
}

export type ShownCar = typeof blankShownCar

const blankDynamic = { id: 0, context: '', images: '', createtime: 0 }

/** A post by the store to its customers, with its day. */
export function dynamicOf(sent: unknown) {
  const { id, context, images, createtime } = recordLike(blankDynamic, sent)
  return {
    id,
    text: postText({ content: context }),
    images: images.split(',').filter(Boolean),
    day: dayText(createtime),
  }
}
