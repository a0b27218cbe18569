import { brandsFrom } from '@/model/brand'
import { termOf } from '@/model/choices'
import { pageLike } from '@/model/rows'
import { sourceOf } from '@/model/source'
import { blankWantedCar, wantedCarDetailOf, wantedCarOf } from '@/model/wantedCar'
import { allAt, get, post, read, readAnyCode, readOne, rowsAt, set, type Query } from '@/utils/call'

/** A few wanted cars, for pages that don't load more. */
export const someWantedCars = (query: Query) => readAnyCode((sent) => pageLike(blankWantedCar, sent), 'xunche', query)

export const searchWantedCars = (query: Query) => rowsAt(wantedCarOf, 'xunche', query)

export const ownWantedCars = (query: Query) => rowsAt(wantedCarOf, 'xunche/me', query)

export const wantedCarDetail = (id = '') => readOne(wantedCarDetailOf, get('xunche/detail', { id }))

export const publishWantedCar = (form: { carxing_id: number | string; youxiaoqi: number } & Record<string, unknown>) =>
  post('xunche', form)
export const cancelWantedCar = (id: number) => set('xunche/cancel', { id }, { query: { id } })
export const renewWantedCar = (id: number) => post('xunche/update', { id })

export const wantedCarBrands = () => read(brandsFrom, get('xunche/getBrand'))

export const validityTerms = () => allAt(termOf, 'xunche/termOfValidity')

export const sourcesForWantedCar = (query: Query) => rowsAt(sourceOf, 'xunche/matchResourceList', query)
