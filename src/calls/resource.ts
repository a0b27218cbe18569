import { brandsFrom } from '@/model/brand'
import { blankSeries } from '@/model/carChoice'
import { favouriteSourceOf } from '@/model/favourite'
import type { offerBody } from '@/model/offer'
import { carSourceOf } from '@/model/recommendCar'
import { listFrom, pageLike, recordLike, rowsLike } from '@/model/rows'
import { blankSource, blankSourceCounts, ownSourceOf, sourceOf } from '@/model/source'
import { sourceDetailOf } from '@/model/sourceDetail'
import { storeHomeFrom } from '@/model/storeHome'
import { wantedCarOf } from '@/model/wantedCar'
import { allAt, get, post, read, readAnyCode, readOne, rowsAt, set, type Query } from '@/utils/call'
import { isRecord } from '@/utils/record'

const sourcesFrom = (sent: unknown) => pageLike(blankSource, sent)

/** Offers for new cars. Market lists exclude special offers with `isPreferential: 0`. */
export const sources = (query: Query) => rowsAt(sourceOf, 'resource/list', query)

/** Offers selected by the platform. */
export const pickedSources = (query: Query) => rowsAt(sourceOf, 'resource/recommendList', { isRecommend: 1, ...query })

/** Sold-out special offers, latest first. They can't be opened, so an id isn't required. */
export const pastSpecials = () =>
  readAnyCode(
    (sent) => listFrom(isRecord(sent) ? sent.data : []).map((row) => recordLike(blankSource, row)),
    'resource/preferentialHistoryList',
  )
/** Descriptions of the latest buyers. */
export const specialBuyers = () =>
  readAnyCode((sent) => listFrom(sent).map(String), 'resource/preferentialPurchaseList')

export const ownSources = (query: Query) => rowsAt(ownSourceOf, 'resource/me', query)
export const takeDownSource = (id: number) => set('resource/down', { id }, { query: { id } })

/** Other dealers' requests that match one of the store's offers. */
export const wantedCarsForSource = (query: Query) => rowsAt(wantedCarOf, 'resource/matchXuncheList', query)

/** A few offers, for pages that don't load more. */
export const someSources = (query: Query) => readAnyCode(sourcesFrom, 'resource/list', query)
export const recommendedSources = (query: Query) => readAnyCode(sourcesFrom, 'resource/recommendList', query)

/** Unix seconds. */
export const sourceCounts = (query: { startTime: number; endTime: number }) =>
  readAnyCode((sent) => recordLike(blankSourceCounts, sent), 'resource/statistic', query)

/** Brands with offers. */
export const sourceBrands = () => read(brandsFrom, get('resource/getBrandList'))

export const seriesOnOffer = (pinpai_id: string) =>
  allAt((sent) => recordLike(blankSeries, sent), 'resource/seriesList', { pinpai_id })

export const sourceDetail = (resource_id: number | string) =>
  readOne(sourceDetailOf, get('resource/detail', { resource_id }))

export const relatedSources = (carxingID: number | string) =>
  read((sent) => listFrom(sent).map(sourceOf), get('resource/getRelevantList', { carxingID }))

/** Lowest offer for a model that the store recommends. */
export const sourceToRecommend = (carxingID: number | '') =>
  read(carSourceOf, get('resource/getRecommendResource', { carxingID }, { quiet: true }))

export const addFavouriteSource = (resourceID: number) => set('resource/collection', { resourceID })
export const dropFavouriteSource = (collectionID: number) => set('resource/cancelCollection', { collectionID })

const savedFrom = (sent: unknown) => recordLike({ id: 0 }, sent)

export const publishSource = (source: ReturnType<typeof offerBody>) => read(savedFrom, post('resource', source))
export const editSource = (source: { id: string }) => read(savedFrom, set('resource/edit', source))

/** Also shows an offer to private buyers. */
export const syncSource = (id: number) => set('resource/sync', { id })

interface OfStore {
  resourceID: number | string | undefined
  page: number
  limit: number
}

export const storeSources = (query: OfStore) => rowsAt(sourceOf, 'resource/getResourceList', query, { quiet: true })
/** Like `storeSources`, searched by brand or model. */
export const searchStoreSources = (query: OfStore & { keyword: string }) =>
  rowsAt(sourceOf, 'resource/getResourceList', query)

const blankOwnBrand = { id: 0, pinpai_id: 0, brandName: '', brandImage: '', total: 0 }
export type BrandOnOffer = typeof blankOwnBrand

/** Brands on offer by a store or one of its employees, with the number of cars. */
export const brandsOnOffer = (shop_id: number, subAccountID = 0) =>
  read(
    (sent) => rowsLike(blankOwnBrand, sent),
    post('resource/brandList', { search: { shop_id, subAccountID, status: 1 } }),
  )

export const favouriteSources = (query: { page: number; limit: number }) =>
  rowsAt(favouriteSourceOf, 'resource/collectionList', query)

/** A provider's store, with its latest post and cars. */
export const storeHome = (id: number) => readAnyCode(storeHomeFrom, `resource/homepage?id=${id}`)

/** Brands with the most offers, for new cars or used ones (2). */
export const hotSourceBrands = (query?: { car_type: 2 }) =>
  allAt(
    (sent) => {
      const { pinpai_id: id, brandName: name, brandImage: logo_image } = recordLike(blankHot, sent)
      return { brand: { id, name, logo_image } }
    },
    'resource/getHotBrand',
    query,
  )
const blankHot = { pinpai_id: 0, brandName: '', brandImage: '' }
