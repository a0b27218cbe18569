import { chosenMonth } from '@/utils/times'
import type { ChatMessage, MessageExtra } from './chat'
import { type Amount, wanOf } from './money'
import { recordLike } from './rows'

/** A car card, in whichever format it was sent. */
export interface CarCard {
  /** Picture in the corner. */
  corner?: string
  image: string
  name: string
  facts: string[]
  guide: { label: string; yuan: Amount }
  price: { label: string; yuan: Amount }
  reason?: string
}

const blankNew = { carInfo: { img: '', name: '', originPrice: 0, price: 0 } }
const blankUsed = {
  fengmian_image: '',
  carxing: { fullname: '', price: 0 },
  first_licensed_time: 0,
  mileage: 0,
  licensed_city_name: '',
  marketing_price: 0,
}
const blankAdvised = { carxing: { fengmian_image: '', fullname: '', price: 0 }, recommend_price: 0, reason: '' }

/** `21年05月/3.2万公里` */
const life = (licensed: number, mileage: number): string =>
  [chosenMonth(licensed).replace(/^..(..)-(..)$/, '$1年$2月'), `${wanOf(mileage)}万公里`].filter(Boolean).join('/')

const cards: Record<string, (ext: MessageExtra) => CarCard> = {
  usedcar(ext) {
    const car = recordLike(blankUsed, ext)
    return {
      corner: '/static/chat/chat_room_usedcar.png',
      image: car.fengmian_image,
      name: car.carxing.fullname,
      facts: [life(car.first_licensed_time, car.mileage), car.licensed_city_name].filter(Boolean),
      guide: { label: '新车指导价:', yuan: car.carxing.price },
      price: { label: '', yuan: car.marketing_price },
    }
  },
  recommend(ext) {
    const { carxing, recommend_price, reason } = recordLike(blankAdvised, ext)
    return {
      image: carxing.fengmian_image,
      name: carxing.fullname,
      facts: [],
      guide: { label: '指导价：', yuan: carxing.price },
      price: { label: '', yuan: recommend_price },
      reason,
    }
  },
}

function newCar(ext: MessageExtra): CarCard {
  const { img, name, originPrice, price } = recordLike(blankNew, ext).carInfo
  return {
    corner: '/static/chat/chat_room_newcar.png',
    image: img,
    name,
    facts: [],
    guide: { label: '指导价：', yuan: originPrice },
    price: { label: '裸车价', yuan: price },
  }
}

const kindOf = ({ ext }: ChatMessage) => ('txt_img_type' in ext ? String(ext.txt_img_type ?? '') : '')

export const isActivity = (message: ChatMessage) => kindOf(message) === 'activity'

export function carCardOf(message: ChatMessage): CarCard {
  const kind = kindOf(message)
  return ((Object.hasOwn(cards, kind) && cards[kind]) || newCar)(message.ext)
}
