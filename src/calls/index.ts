import { blankHotBrand } from '@/model/brand'
import { provinceOf, termOf } from '@/model/choices'
import { foundInMarket } from '@/model/marketSearch'
import { blankOfficer } from '@/model/officer'
import { calculationOf, platformOfferOf, textsOf } from '@/model/quote'
import { recordLike, rowsLike } from '@/model/rows'
import { blankCategory, settingsFrom } from '@/model/settings'
import { dataOf } from '@/runtime/answer'
import { allAt, get, getQuietly, post, read, readAnyway, rowsAt } from '@/utils/call'
import { isRecord } from '@/utils/record'

export const systemSettings = () => readAnyway(settingsFrom, 'index/getSystemConfig', undefined, { noNeedToken: true })

export const hotBrands = () => read((sent) => rowsLike(blankHotBrand, sent), getQuietly('index/hotBrand'))

export const posterCategories = () =>
  readAnyway(
    (sent) => (isRecord(sent) && Array.isArray(sent.list) ? rowsLike(blankCategory, sent.list) : undefined),
    'index/posterTypeList',
  )

/** All provinces, or those of one region. */
export const provinces = (bigAreaID?: number | string) =>
  allAt(provinceOf, 'index/getProvince', bigAreaID === undefined ? {} : { bigAreaID })

/** The provinces of a region by their whole names; none when they don't come. */
export const provinceNames = async (bigAreaID: number) =>
  dataOf(await read((sent) => rowsLike({ id: 0, name: '' }, sent), get('index/getProvince', { bigAreaID }))) ?? []

/** The provinces by their whole names, and the cities of one: where a car got its plates. */
const placeOf = (sent: unknown) => recordLike({ id: 0, name: '' }, sent)
export const platedProvinces = () => allAt(placeOf, 'index/getProvince')
export const citiesIn = (pid: number | string) => allAt(placeOf, 'index/getAreaChildrenList', { pid })

export const emissionStandards = () => allAt(termOf, 'index/emissionStandard')

const officer = (type: number) =>
  read((sent) => recordLike(blankOfficer, sent), getQuietly('index/getZhuanYuan', { type }))

/** Who on the platform's side answers for joining the joint operation, and who for grades and scores. */
export const joinOfficer = () => officer(4)
export const riskOfficer = () => officer(6)

interface Question {
  carxing_id: number | string
  resource_id: number | string
  nake_price: number | string
  area: string
  has_purchase_tax: number
  /** 1 paid at once, 2 by a loan. */
  type: 1 | 2
}

/** What a car costs on the road, and what the platform's figures mean. */
export const costCalculator = (question: Question) => read(calculationOf, post('index/costCalculator', question))
export const calculatorRemarks = () => readAnyway(textsOf, 'index/calcRemark')

/** The first twenty cars on the platform that a quote can start from. */
export const platformOffers = (car: Pick<Question, 'carxing_id' | 'area'>) =>
  rowsAt(platformOfferOf, 'index/calculator_resourcev2', { page: 1, limit: 20, ...car })

/** Cars on offer, cars that are looked for, used cars and posts at once. */
export const searchMarket = (keyword: string) => readAnyway(foundInMarket, 'index/search', { keyword })
