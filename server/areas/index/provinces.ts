import { areaList } from '@vant/area-data'
import { ok, type Area } from '../../calls'

export interface Province {
  id: number
  name: string
  shortname: string
  letter: string
  big_area_id: number
  big_area_name: string
}

/** Provinces by region, each as its initial letter and the first two digits of its code. */
const regions = {
  东区: 'S37 J32 Z33 A34 S31',
  南区: 'H42 H43 J36 F35 G45 G44 H46 X81 A82 T71',
  西区: 'Y53 G52 S51 C50 G62 N64 Q63 X65 X54',
  北区: 'B11 T12 H13 H23 L21 J22 N15 S14 S61 H41',
}

export const bigAreas = Object.keys(regions).map((name, i) => ({ name, value: i + 1 }))

export const provinces: Province[] = Object.entries(regions).flatMap(([big_area_name, codes], i) =>
  codes.split(' ').map((code) => {
    const id = Number(code.slice(1)) * 10000
    const name = areaList.province_list[id] ?? ''
    const shortname = name.replace(/(省|市|特别行政区|(壮族|回族|维吾尔)?自治区)$/, '')
    return { id, name, shortname, letter: code.charAt(0), big_area_id: i + 1, big_area_name }
  }),
)

export const provinceNamed = (wanted: string) => provinces.find(({ name }) => name === wanted)

export const calls: Area = (app) => {
  app.get('index/getProvince', ({ query }) => {
    const region = query.number('bigAreaID')
    return ok(
      provinces
        .filter(({ big_area_id }) => !region || big_area_id === region)
        .map(({ id, name, shortname }) => ({ id, name, shortname })),
    )
  })
}
