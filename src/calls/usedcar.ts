import { brandsFrom } from '@/model/brand'
import { blankSeries, modelOf } from '@/model/carChoice'
import { colourOf, salesAreas } from '@/model/choices'
import { recordLike } from '@/model/rows'
import { usedCarOf } from '@/model/usedCar'
import { allAt, get, read, rowsAt } from '@/utils/call'

/** The brands of the used cars on offer. */
export const usedCarBrands = () => read(brandsFrom, get('usedcar/getBrandList'))

export const bodyColours = () => allAt(colourOf, 'usedcar/color')
export const usedCarAreas = () => read(salesAreas, get('usedcar/searchAreaList'))

/** The series of a brand that are on offer. */
export const usedCarSeries = (pinpai_id: string) =>
  allAt((sent) => recordLike(blankSeries, sent), 'usedcar/chexi', { pinpai_id })

/** The models of a series in the catalogue of used cars. */
export const usedModels = (query: object) => rowsAt(modelOf, 'usedcar/carModelList', query)

/** Used cars on offer. */
export const usedCars = (query: object) => rowsAt(usedCarOf, 'usedcar/resourceList', query)
