import { nth } from '../../sample'
import { brands, type Brand } from './brands'

/** Body types by picture name. The values are those of `carAttributes` in the platform's settings. */
const kinds = { sedan: 1, hatch: 1, suv: 2, mpv: 3 }

/** Versions by drive, with the surcharge over the base version in yuan. */
const versions = {
  petrol: { '1.5T 自动舒适型': 0, '1.5T 自动豪华型': 20000, '2.0T 四驱尊贵型': 46000 },
  electric: { '纯电 410km 标准版': 0, '纯电 510km 长续航版': 18000, '纯电 510km 四驱性能版': 39000 },
  hybrid: { '插混 120km 进取版': 0, '插混 180km 尊享版': 26000 },
}

export interface Series {
  id: number
  brand: Brand
  name: string
  /** Brand and name. */
  fullname: string
  form: keyof typeof kinds
  drive: keyof typeof versions
  /** Price of this year's base version, in yuan. */
  price: number
}

export interface Model {
  id: number
  brand: Brand
  series: Series
  chexi_id: number
  /** Name of the series. `fullname` consists of brand, series and name. */
  chexi: string
  name: string
  fullname: string
  year: string
  /** The maker's guide price in yuan. */
  price: number
  form: Series['form']
  chexishuxing: number
}

/** Popular series, which most sample records use. */
const wellKnown: [brand: string, series: string, Series['form'], Series['drive'], price: number][] = [
  ['澄途', '行川', 'sedan', 'petrol', 139800],
  ['北岭', '山行', 'suv', 'petrol', 122800],
  ['禾越', '小满', 'hatch', 'electric', 121800],
  ['南屿', '听澜', 'mpv', 'hybrid', 268800],
  ['朗汀', '致行', 'sedan', 'petrol', 106000],
  ['澄途', '星野', 'suv', 'petrol', 152800],
  ['嘉舟', '逐浪', 'hatch', 'petrol', 89800],
  ['北岭', '云山', 'suv', 'hybrid', 213500],
  ['溯光', '晨曦', 'sedan', 'electric', 197800],
  ['朗汀', '远航', 'mpv', 'petrol', 186000],
  ['禾越', '知秋', 'sedan', 'hybrid', 116800],
  ['南屿', '海岸', 'suv', 'petrol', 172800],
  ['青砚', '墨行', 'sedan', 'electric', 239800],
  ['云汀', '望舒', 'suv', 'electric', 259800],
  ['明溪', '石上', 'hatch', 'electric', 79800],
  ['海砚', '长风', 'suv', 'petrol', 328800],
  ['阔岳', '千仞', 'suv', 'hybrid', 389800],
  ['松野', '林间', 'mpv', 'petrol', 146800],
]

const firstWords = [...'清远知听望晨行逐云青长星致']
const secondWords = [...'川峰海岚帆林途澜庭影歌朗月枫泉信舟序云野']

/** Returns a different name for each index. */
const inventedName = (index: number) =>
  nth(firstWords, index) + nth(secondWords, (index % firstWords.length) * 3 + Math.floor(index / firstWords.length))

const basePrices = { hatch: 82800, sedan: 126800, suv: 158800, mpv: 189800 }
const forms = ['suv', 'sedan', 'suv', 'hatch', 'mpv'] as const
const drives = ['petrol', 'electric', 'hybrid', 'petrol', 'electric'] as const

/** Generates the other series: two to six for each brand, at its price level. */
function* inventedSeries(): Generator<Omit<Series, 'id' | 'fullname'>> {
  const taken = new Set(wellKnown.map(([, name]) => name))
  let index = 0
  for (const [at, brand] of brands.entries()) {
    for (let left = 2 + ((at * 3) % 5); left > 0; index++) {
      const name = inventedName(index)
      if (taken.has(name)) continue
      left--
      const form = nth(forms, at + left)
      const price = basePrices[form] * nth([1, 0.8, 1.3, 1, 1.8], at) + left * 9000
      yield { brand, name, form, drive: nth(drives, at + left * 2), price: Math.round(price / 1000) * 1000 - 200 }
    }
  }
}

const brandNamed = (wanted: string): Brand => {
  const brand = brands.find(({ name }) => name === wanted)
  if (!brand) throw new Error(`No such brand: ${wanted}`)
  return brand
}

export const series: Series[] = [
  ...wellKnown.map(([maker, name, form, drive, price]) => ({ brand: brandNamed(maker), name, form, drive, price })),
  ...inventedSeries(),
].map((one, index) => ({ ...one, id: 301 + index, fullname: `${one.brand.name} ${one.name}` }))

const NEWEST = 2026
const OLDEST = 2019
/** Number of model years that are sold new. */
const SOLD_NEW = 3

function* modelsOf(one: Series): Generator<Model> {
  const { brand, form } = one
  for (let year = NEWEST; year >= OLDEST; year--) {
    for (const [index, [version, more]] of Object.entries(versions[one.drive]).entries()) {
      const name = `${year}款 ${version}`
      yield {
        id: one.id * 100 + (year - OLDEST) * 10 + index,
        brand,
        series: one,
        chexi_id: one.id,
        chexi: one.name,
        name,
        fullname: `${one.fullname} ${name}`,
        year: `${year}`,
        price: one.price + more - (NEWEST - year) * 5000,
        form,
        chexishuxing: kinds[form],
      }
    }
  }
}

/** All models, for new and used cars. */
export const models = series.flatMap((one) => [...modelsOf(one)])

const byId = new Map(models.map((model) => [model.id, model]))
export const modelOf = (id: number) => byId.get(id)

export const isSoldNew = ({ year }: Model) => Number(year) > NEWEST - SOLD_NEW

const recent = models.filter(({ year }) => Number(year) >= NEWEST - 1)
/** Models of popular series from this year and the last. */
export const popular = recent.filter(({ series }) => series.id <= 300 + wellKnown.length)
const rare = recent.filter(({ series }) => series.id > 300 + wellKnown.length && series.id % 2)

/** Returns a popular model. The steps make neighbours in a list differ. */
export const modelAt = (index: number) => nth(popular, index * 17 + 1)
/** Returns a model of the other series. */
export const rareModelAt = (index: number) => nth(rare, index * 37 + 5)
