import { recordLike } from './rows'

export const blankSeries = {
  id: 0,
  name: '',
  fullname: '',
  /** Number of offers for its models. Not every list contains both. */
  resource_count: 0,
  shop_resource_count: 0,
}

export type Series = typeof blankSeries

/** A car model. The catalogues of new and used cars use different fields for its name. */
export interface CarModel {
  /** 0 for "not in the catalogue". */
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

/** Message if a model with the id 0 is picked where the form needs one of the catalogue. */
export const NO_CUSTOM = '此处不支持自定义车型，请重新选择'

/** A model that is not in the catalogue, typed by the user. */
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
