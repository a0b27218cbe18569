import { brands, type Brand } from './brands'

/** Kinds of car by their drawing among the sample pictures; the values are those of the platform's settings. */
const kinds = { sedan: 1, hatch: 1, suv: 2, mpv: 3 }

export interface Model {
  id: number
  brand: Brand
  chexi_id: number
  /** The series: with the brand before it and the model's own name behind it, it makes the full name. */
  chexi: string
  name: string
  fullname: string
  year: string
  /** The maker's guide price in yuan. */
  price: number
  form: keyof typeof kinds
  chexishuxing: number
}

/** How a car is driven: its versions, and what each costs above the simplest one. */
const versions = {
  petrol: { '1.5T 自动舒适型': 0, '1.5T 自动豪华型': 20000, '2.0T 四驱尊贵型': 46000 },
  electric: { '纯电 410km 标准版': 0, '纯电 510km 长续航版': 18000, '纯电 510km 四驱性能版': 39000 },
  hybrid: { '插混 120km 进取版': 0, '插混 180km 尊享版': 26000 },
}

/** The price is that of this year's simplest version. */
const offered: [brand: string, series: string, Model['form'], keyof typeof versions, price: number][] = [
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

function* modelsOf([maker, chexi, form, drive, price]: (typeof offered)[number], index: number): Generator<Model> {
  const brand = Object.values(brands)
    .flat()
    .find(({ name }) => name === maker)
  if (!brand) throw new Error(`没有这个品牌：${maker}`)
  let id = 2000 + index * 10
  for (const [year, less] of [['2026', 0] as const, ['2025', 5000] as const]) {
    for (const [version, more] of Object.entries(versions[drive])) {
      const name = `${year}款 ${version}`
      yield {
        id: id++,
        brand,
        chexi_id: 300 + index,
        chexi,
        name,
        fullname: `${maker} ${chexi} ${name}`,
        year,
        price: price + more - less,
        form,
        chexishuxing: kinds[form],
      }
    }
  }
}

/** New cars that are for sale somewhere. */
export const models = offered.flatMap((series, index) => [...modelsOf(series, index)])
