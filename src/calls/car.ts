import { blankHotBrand, brandsFrom } from '@/model/brand'
import { blankSeries, modelOf } from '@/model/carChoice'
import { type blankCarColours, blankCarInfo, parametersFrom } from '@/model/carParameters'
import { colourOf } from '@/model/choices'
import { recommendCarOf, recommendInfoOf, type RecommendBody } from '@/model/recommendCar'
import { pageLike, recordLike, rowsLike } from '@/model/rows'
import type { PageQuery } from '@/runtime/ui'
import {
  allAt,
  get,
  post,
  read,
  readAnyCode,
  readOne,
  remove,
  rowsAt,
  set,
  type CallOptions,
  type Query,
} from '@/utils/call'
import { withEntities } from '@/utils/emoji'

export const catalogueBrands = (options?: CallOptions) => read(brandsFrom, get('car/pinpaiList', undefined, options))

export const exteriorColours = (carxing_id: string) => allAt(colourOf, 'car/getColor', { carxing_id })
export const interiorColours = (carxing_id: string) => allAt(colourOf, 'car/getInteriorColor', { carxing_id })

/** Up to ten popular brands. */
export const hotCatalogueBrands = () =>
  allAt(
    (sent) => recordLike({ ...blankHotBrand, brand_id: 0 }, sent),
    'car/hotBrandList',
    { page: 1, limit: 10 },
    { quiet: true },
  )

export const seriesOfBrand = (query: { pinpai_id: number | string; page: number; rowcount: number }) =>
  rowsAt((sent) => recordLike(blankSeries, sent), 'car/chexi', query)

/** Like `seriesOfBrand`, with the number of offers. */
export const seriesWithOffers = (pinpai_id: string, { page, limit }: PageQuery) =>
  rowsAt((sent) => recordLike(blankSeries, sent), 'car/chexi', { pinpai_id, page, rowcount: limit, type: 'resource' })

export const suggestedSeries = (keyword: string) =>
  readAnyCode(
    (sent) => rowsLike({ id: 0, fullname: '' }, sent),
    'car/searchChexi',
    { keyword, limit: 7 },
    { quiet: true },
  )

/** All series whose name contains the keyword, with their number of offers. */
export const seriesNamed = (keyword: string) =>
  read(
    (sent) => pageLike(blankSeries, sent) ?? [],
    get('car/chexi', { keyword, page: 1, rowcount: 1000, type: 'resource' }, { noNeedToken: true, quiet: true }),
  )

/** Models of a series in the catalogue of new cars. */
export const newModels = (query: Query) => rowsAt(modelOf, 'car/filterList', query)

export const carInfo = (carxingID: string) =>
  readOne((sent) => recordLike(blankCarInfo, sent), get('car/carxingInfo', { carxingID }))

export const carParameters = (carxingID: string, colours?: typeof blankCarColours) =>
  read((sent) => parametersFrom(sent, colours), get('car/configuration', { carxingID }))

/** Models recommended by the own store. */
export const recommendedCars = (query: { page: number; limit: number }) =>
  rowsAt(recommendCarOf, 'car/getRecommendList', query)
export const dropRecommendedCar = (recommendID: number) => remove('car/delRecommendCar', { recommendID })
/** The response may lack the id. */
export const recommendInfo = (recommendID: string) =>
  readOne(
    (sent) => ({ ...recommendInfoOf(sent), id: Number(recommendID) }),
    get('car/getRecommendInfo', { recommendID }),
  )
export const recommendCar = (car: RecommendBody) => post('car/recommendCar', withEntities(car, 'reason'))
export const changeRecommendedCar = (car: RecommendBody) => set('car/editRecommendCar', withEntities(car, 'reason'))
