import { shopAppointmentOf } from '@/model/appointment'
import { brandsFrom } from '@/model/brand'
import { blankSeries, modelOf } from '@/model/carChoice'
import { colourOf, salesAreas } from '@/model/choices'
import { favouriteUsedCarOf } from '@/model/favourite'
import { recordLike } from '@/model/rows'
import { usedCarDetailOf, usedCarOf } from '@/model/usedCar'
import type { UsedCarBody } from '@/model/usedCarForm'
import { allAt, get, post, put, read, readOne, rowsAt, set, type Query } from '@/utils/call'
import { withEntities } from '@/utils/emoji'

/** The brands of the used cars on offer. */
export const usedCarBrands = () => read(brandsFrom, get('usedcar/getBrandList'))

export const bodyColours = () => allAt(colourOf, 'usedcar/color')
export const usedCarAreas = () => read(salesAreas, get('usedcar/searchAreaList'))

/** The series of a brand that are on offer. */
export const usedCarSeries = (pinpai_id: string) =>
  allAt((sent) => recordLike(blankSeries, sent), 'usedcar/chexi', { pinpai_id })

/** The models of a series in the catalogue of used cars. */
export const usedModels = (query: Query) => rowsAt(modelOf, 'usedcar/carModelList', query)

/** Used cars on offer. */
export const usedCars = (query: Query) => rowsAt(usedCarOf, 'usedcar/resourceList', query)

interface OfStore {
  shopID: number | string | undefined
  status: 1 | -1
  chexi_id?: number | ''
  /** Only what one of its people offers. */
  accountID?: number
}

/** The cars of one store, by whether they are on sale (1) or not (-1). */
export const storeUsedCars = (query: OfStore) => rowsAt(usedCarOf, 'usedcar/myResourceList', query)

export const usedCarDetail = (resource_id: number | string) =>
  readOne(usedCarDetailOf, get('usedCar/resourceDetail', { resource_id }))

/** The same record, for the form that changes it. */
export const offeredUsedCar = (resource_id: string) =>
  readOne(usedCarDetailOf, get('usedcar/resourceDetail', { resource_id }))

export const publishUsedCar = (car: UsedCarBody) => post('usedCar/releaseResource', withEntities(car, 'desc'))
/** Each time, the car is announced to the other dealers. */
export const changeUsedCar = (car: UsedCarBody) =>
  put('usedcar/editResource', withEntities(car, 'desc'), { countsTwice: true })
export const offerUsedCarAgain = (resourceID: number) => set('usedcar/onSaleResource', { resourceID })
export const takeDownUsedCar = (resourceID: number) => set('usedcar/cancelResource', { resourceID })

/** Used cars that the account keeps for later. */
export const favouriteUsedCars = (query: { page: number; limit: number }) =>
  rowsAt(favouriteUsedCarOf, 'usedcar/collectionList', query)

export const addFavouriteUsedCar = (resourceID: number) => set('usedcar/collection', { resourceID })
/** Tells its seller that the account's store comes to look at a car. */
export const bookViewing = (resourceID: number) => post('usedcar/shopMakeAppointment', { resourceID })
export const dropFavouriteUsedCar = (collectionID: number) => set('usedcar/cancelCollection', { collectionID })

/** Who comes to look at the store's cars. */
export const shopAppointments = (query: Query) => rowsAt(shopAppointmentOf, 'usedcar/shopAppointmentList', query)
export const setAppointmentStatus = (appointmentID: number, status: number) =>
  put('usedcar/editShopAppointmentStatus', { status, appointmentID })
