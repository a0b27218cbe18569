import { blankHotBrand } from '@/model/brand'
import { provinceOf, termOf } from '@/model/choices'
import { foundInMarket } from '@/model/marketSearch'
import { blankOfficer } from '@/model/officer'
import { calculationOf, platformOfferOf, textsOf } from '@/model/quote'
import { recordLike, rowsLike } from '@/model/rows'
import { blankCategory, settingsFrom } from '@/model/settings'
import { dataOf } from '@/runtime/answer'
import { allAt, get, getQuietly, post, read, readAnyCode, rowsAt } from '@/utils/call'
import { isRecord } from '@/utils/record'

export const systemSettings = () => readAnyCode(settingsFrom, 'index/getSystemConfig', undefined, { noNeedToken: true })

export const hotBrands = () => read((sent) => rowsLike(blankHotBrand, sent), getQuietly('index/hotBrand'))

export const posterCategories = () =>
  readAnyCode(
    (sent) => (isRecord(sent) && Array.isArray(sent.list) ? rowsLike(blankCategory, sent.list) : undefined),
    'index/posterTypeList',
  )

export const provinces = (bigAreaID?: number | string) =>
  allAt(provinceOf, 'index/getProvince', bigAreaID === undefined ? {} : { bigAreaID })

/** Full names of a region's provinces; empty if loading fails. */
export const provinceNames = async (bigAreaID: number) =>
  dataOf(await read((sent) => rowsLike({ id: 0, name: '' }, sent), get('index/getProvince', { bigAreaID }))) ?? []

/** Provinces by full name, and their cities, for the place of registration. */
const placeOf = (sent: unknown) => recordLike({ id: 0, name: '' }, sent)
export const platedProvinces = () => allAt(placeOf, 'index/getProvince')
export const citiesIn = (pid: number | string) => allAt(placeOf, 'index/getAreaChildrenList', { pid })

export const emissionStandards = () => allAt(termOf, 'index/emissionStandard')

const officer = (type: number) =>
  read((sent) => recordLike(blankOfficer, sent), getQuietly('index/getZhuanYuan', { type }))

/** The platform's contacts for the joint operation, and for grades and scores. */
export const joinOfficer = () => officer(4)
export const riskOfficer = () => officer(6)

interface CostQuery {
  carxing_id: number | string
  resource_id: number | string
  nake_price: number | string
  area: string
  has_purchase_tax: number
  /** 1 paid in full, 2 with a loan. */
  type: 1 | 2
}

/** Total cost of a car, and explanations of the figures. */
export const costCalculator = (query: CostQuery) => read(calculationOf, post('index/costCalculator', query))
export const calculatorRemarks = () => readAnyCode(textsOf, 'index/calcRemark')

/** The first twenty offers that a quote can start from. */
export const platformOffers = (car: Pick<CostQuery, 'carxing_id' | 'area'>) =>
  rowsAt(platformOfferOf, 'index/calculator_resourcev2', { page: 1, limit: 20, ...car })

/** Searches new and used cars, wanted cars and posts. */
export const searchMarket = (keyword: string) => readAnyCode(foundInMarket, 'index/search', { keyword })
