import { brandsFrom } from '@/model/brand'
import { termOf } from '@/model/choices'
import { blankFindCar, findCarDetailOf, findCarOf } from '@/model/findCar'
import { pageLike } from '@/model/rows'
import { sourceOf } from '@/model/source'
import { allAt, get, post, read, readAnyCode, readOne, rowsAt, set, type Query } from '@/utils/call'

/** A few requests, for pages that don't load more. */
export const someFindCars = (query: Query) => readAnyCode((sent) => pageLike(blankFindCar, sent), 'xunche', query)

export const findCars = (query: Query) => rowsAt(findCarOf, 'xunche', query)

export const ownFindCars = (query: Query) => rowsAt(findCarOf, 'xunche/me', query)

export const findCar = (id = '') => readOne(findCarDetailOf, get('xunche/detail', { id }))

export const publishFindCar = (form: { carxing_id: number | string; youxiaoqi: number } & Record<string, unknown>) =>
  post('xunche', form)
export const cancelFindCar = (id: number) => set('xunche/cancel', { id }, { query: { id } })
export const renewFindCar = (id: number) => post('xunche/update', { id })

export const findCarBrands = () => read(brandsFrom, get('xunche/getBrand'))

export const validityTerms = () => allAt(termOf, 'xunche/termOfValidity')

export const sourcesForFindCar = (query: Query) => rowsAt(sourceOf, 'xunche/matchResourceList', query)
