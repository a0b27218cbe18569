import { recordLike } from './rows'

/** A series, as the pickers list it. */
export const blankSeries = {
  id: 0,
  name: '',
  fullname: '',
  /** Offers of its models; how many a list knows depends on what it is for. */
  resource_count: 0,
  shop_resource_count: 0,
}

export type Series = typeof blankSeries

/** A model of the catalogue. The one for new cars and the one for used cars name it differently. */
export interface CarModel {
  /** 0 for the entry that stands for all that the catalogue lacks. */
  id: number
  full_name: string
  fullname: string
  /** Without brand and series. */
  name?: string
  /** Guide price in yuan. */
  price: number
  year: string
  resource_count: number
  pinpai_id?: number
  chexi_id?: number
  pinpaiName?: string
  pinpaiLogo?: string
  fengmian_image?: string
  lowResource?: { purchase_price: number; overtime: number } | null
}

const blankModel = { id: 0, full_name: '', fullname: '', price: 0, year: '', resource_count: 0 }

export const modelOf = (sent: unknown): CarModel => recordLike(blankModel, sent)

/** What the entry with the id 0 says where a form can do nothing with a name alone. */
export const NO_CUSTOM = '此处不支持自定义车型，请重新选择'

/** A model that no catalogue has, typed at the end of the list. */
interface TypedModel {
  pinpai_id: string
  pinpai_name: string
  chexi_id: string
  chexi_name: string
  model_name: string
}

declare module '@/runtime/bus' {
  interface BusEvents {
    chooseCarInfo: CarModel
    orderFormNew: CarModel
    orderFormOld: CarModel
    singleForm: { chexing_id: number }
    inputModel: TypedModel
    emitNewCarxing: CarModel
    emitOldCarxing: CarModel
    buyCarOrder: BrandChoice
    sellCarOrder: BrandChoice
    chooseUsedcarScreenPinpai: BrandChoice
    chooseCarPinpai: import('./brand').Brand
  }
}

export interface BrandChoice {
  pinpai_id: number
  pinpai_name: string
}
