import { blankAdvert } from '@/model/advert'
import { rowsLike } from '@/model/rows'
import { get, read, type CallOptions } from '@/utils/call'

type Position = 'lunbotu_shop_cheyuan' | 'lunbotu_shop_shengyiquan' | 'user_center_advertising' | 'full_screen_ad'

/** Adverts for one of the app's slots, in display order. */
export const adverts = (name: Position, options?: CallOptions) =>
  read((sent) => rowsLike(blankAdvert, sent), get('carousel', { name }, options))
