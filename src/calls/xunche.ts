import { brandsFrom } from '@/model/brand'
import { termOf } from '@/model/choices'
import { pageLike } from '@/model/rows'
import { blankFindCar } from '@/model/source'
import { allAt, get, read, readAnyway } from '@/utils/call'

/** A few cars that are looked for, for a page that shows no more. */
export const someFindCars = (query: object) => readAnyway((sent) => pageLike(blankFindCar, sent), get('xunche', query))

/** The brands that are looked for. */
export const findCarBrands = () => read(brandsFrom, get('xunche/getBrand'))

export const validityTerms = () => allAt(termOf, 'xunche/termOfValidity')
