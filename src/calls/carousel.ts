import { blankAdvert } from '@/model/advert'
import { rowsLike } from '@/model/rows'
import { get, read, type How } from '@/utils/call'

type Position = 'lunbotu_shop_cheyuan' | 'lunbotu_shop_shengyiquan' | 'user_center_advertising' | 'full_screen_ad'

/** What is advertised at one of the app's positions, in the order to show. */
export const adverts = (name: Position, how?: How) =>
  read((sent) => rowsLike(blankAdvert, sent), get('carousel', { name }, how))
