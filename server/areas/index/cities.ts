import { areaList } from '@vant/area-data'
import { ok, type Area } from '../../calls'

interface City {
  id: number
  name: string
}

const cities: City[] = Object.entries(areaList.city_list).map(([id, name]) => ({ id: Number(id), name }))

export const cityOf = (wanted: number) => cities.find(({ id }) => id === wanted)
export const cityNamed = (wanted: string) => cities.find(({ name }) => name === wanted)

/** Ids are official region codes: cities share the first two digits with their province. */
export const calls: Area = (app) => {
  app.get('index/getAreaChildrenList', ({ query }) => {
    const province = Math.floor(query.number('pid') / 10000)
    return ok(cities.filter(({ id }) => Math.floor(id / 10000) === province))
  })
}
