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

export const usedCarBrands = () => read(brandsFrom, get('usedcar/getBrandList'))

export const bodyColours = () => allAt(colourOf, 'usedcar/color')
export const usedCarAreas = () => read(salesAreas, get('usedcar/searchAreaList'))

export const usedCarSeries = (pinpai_id: string) =>
  allAt((sent) => recordLike(blankSeries, sent), 'usedcar/chexi', { pinpai_id })

/** Models of a series in the catalogue of used cars. */
export const usedModels = (query: Query) => rowsAt(modelOf, 'usedcar/carModelList', query)

export const usedCars = (query: Query) => rowsAt(usedCarOf, 'usedcar/resourceList', query)

interface OfStore {
  shopID: number | string | undefined
  status: 1 | -1
  chexi_id?: number | ''
  /** Only offers by this employee. */
  accountID?: number
}

/** A store's used cars, on sale (1) or not (-1). */
export const storeUsedCars = (query: OfStore) => rowsAt(usedCarOf, 'usedcar/myResourceList', query)

export const usedCarDetail = (resource_id: number | string) =>
  readOne(usedCarDetailOf, get('usedCar/resourceDetail', { resource_id }))

/** Like `usedCarDetail`, for the form that edits it. */
export const offeredUsedCar = (resource_id: string) =>
  readOne(usedCarDetailOf, get('usedcar/resourceDetail', { resource_id }))

export const publishUsedCar = (car: UsedCarBody) => post('usedCar/releaseResource', withEntities(car, 'desc'))
/** Not safe to repeat: each change is announced to other dealers. */
export const changeUsedCar = (car: UsedCarBody) =>
  put('usedcar/editResource', withEntities(car, 'desc'), { unsafeToRepeat: true })
export const offerUsedCarAgain = (resourceID: number) => set('usedcar/onSaleResource', { resourceID })
export const takeDownUsedCar = (resourceID: number) => set('usedcar/cancelResource', { resourceID })

export const favouriteUsedCars = (query: { page: number; limit: number }) =>
  rowsAt(favouriteUsedCarOf, 'usedcar/collectionList', query)

export const addFavouriteUsedCar = (resourceID: number) => set('usedcar/collection', { resourceID })
/** Tells the seller that the account's store wants to see the car. */
export const bookViewing = (resourceID: number) => post('usedcar/shopMakeAppointment', { resourceID })
export const dropFavouriteUsedCar = (collectionID: number) => set('usedcar/cancelCollection', { collectionID })

export const shopAppointments = (query: Query) => rowsAt(shopAppointmentOf, 'usedcar/shopAppointmentList', query)
export const setAppointmentStatus = (appointmentID: number, status: number) =>
  put('usedcar/editShopAppointmentStatus', { status, appointmentID })
