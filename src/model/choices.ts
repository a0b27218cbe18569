import { isRecord } from '@/utils/record'
import { recordLike } from './rows'

/** An option: `name` for the user, `value` for the server. */
export interface Choice<Value = unknown> {
  name: string
  value: Value
}

/** Options whose value is the id. */
export const choicesOf = <Id>(rows: readonly { id: Id; name: string }[]): Choice<Id>[] =>
  rows.map(({ id, name }) => ({ name, value: id }))

/** An exterior or interior colour. Custom colours and 不限 have no id. */
export interface Colour {
  id?: number
  name: string
}

/** A region in the platform's settings. */
export type Region = Choice<number | string>

export interface Province {
  id: number
  shortname: string
}

/** How long a car is wanted. */
export type Term = Choice<string>

/** Maximum distance for picking up a car. */
export interface Distance {
  id: number
  value: string
}

export const distances: Distance[] = ['不限', '500公里以内', '1000公里以内', '1500公里以内'].map((value, index) => ({
  id: index + 1,
  value,
}))

export const colourOf = (sent: unknown) => recordLike({ id: 0, name: '' }, sent)
export const provinceOf = (sent: unknown): Province => recordLike({ id: 0, shortname: '' }, sent)
export const termOf = (sent: unknown): Term => recordLike({ name: '', value: '' }, sent)

interface ProvinceGroup {
  letter: string
  data: Province[]
}

/** Provinces with used cars on offer, by initial. The last group means no limit. */
export function salesAreas(sent: unknown): ProvinceGroup[] {
  const groups = Object.entries(isRecord(sent) ? sent : {}).map(([letter, data]) => ({
    letter,
    data: Array.isArray(data) ? data.filter(isRecord).map(provinceOf) : [],
  }))
  return [...groups, { letter: '全', data: [{ id: 0, shortname: '区域不限' }] }]
}

declare module '@/runtime/bus' {
  interface BusEvents {
    chooseCarExterior: Colour
    chooseCarInteriorsStyle: Colour
    /** For the trade-in. */
    emitOrderFormOldCar: Colour
    emitOrderFormOldCarInterors: Colour
    selectColor: Colour
    choosePickCarDistance: Distance
    chooseFindCarExpryDate: Term
    chooseAreaLocal: Region
    chooseAreaSale: Region
    chooseAreaDemand: Region
    chooseIssueCarAddr: Province
    usedcarListScreen: { area_id: number; area_name: string }
  }
}
