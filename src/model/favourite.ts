import { recordLike } from './rows'

/** A saved offer: its price when it was saved, and the change since then, in yuan. */
const blankFavourite = { id: 0, cur_price: 0, discount: 0 }

const blankFavouriteSource = {
  ...blankFavourite,
  collection_num: 0,
  resource: {
    id: 0,
    /** 1 on sale. */
    status: 0,
    carxing: { fullname: '' },
    carxing_price: 0,
    purchase_price: 0,
    releasetime: 0,
    chexi_id: 0,
  },
}

const blankFavouriteUsedCar = {
  ...blankFavourite,
  resource: {
    id: 0,
    /** 1 on sale. */
    status: 0,
    carxing: { fullname: '' },
    cover_image: '',
    first_licensed_time: 0,
    /** Kilometres. */
    mileage: 0,
    addr_city: '',
    trade_price: 0,
    update_time: 0,
    shop_collection_num: 0,
    chexi_id: 0,
  },
}

export type FavouriteSource = typeof blankFavouriteSource
export type FavouriteUsedCar = typeof blankFavouriteUsedCar

export const favouriteSourceOf = (sent: unknown): FavouriteSource => recordLike(blankFavouriteSource, sent)
export const favouriteUsedCarOf = (sent: unknown): FavouriteUsedCar => recordLike(blankFavouriteUsedCar, sent)

/** Similar cars are shown for offers taken off sale, but not for those temporarily sold out. */
export const hasLikeCars = ({ resource: { status } }: FavouriteSource) => status === -1 || status === -2

declare module '@/runtime/bus' {
  interface BusEvents {
    refreshSourceList: undefined
    refreshUsedList: undefined
  }
}
