import { isRecord } from '@/utils/record'
import { recordLike } from './rows'

/** One of a few: the name for people, the value for the server. */
export interface Choice<Value = unknown> {
  name: string
  value: Value
}

/** Records of which one is chosen by its id. */
export const choicesOf = <Id>(rows: readonly { id: Id; name: string }[]): Choice<Id>[] =>
  rows.map(({ id, name }) => ({ name, value: id }))

/** A colour outside or inside. What was typed, and 不限, have a name alone. */
export interface Colour {
  id?: number
  name: string
}

/** A part of the country, as the platform's settings name it. */
export type Region = Choice<number | string>

export interface Province {
  id: number
  shortname: string
}

/** How long a find-car request stands. */
export type Term = Choice<string>

/** How far somebody goes to fetch a car. */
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

/** Provinces where used cars are on offer, by initial; the last group is for no limit. */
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
    /** Of the car that is traded in. */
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
