import { isRecord } from '../record'
import { toLine } from './texts'

type Fields = Record<string, unknown>

const withLineKeys = (record: Fields): Fields =>
  Object.fromEntries(Object.entries(record).map(([key, value]) => [toLine(key), value]))

/** Keys as the server writes them: `userName` → `user_name`. */
export function getBeautyParams(record: Fields, isList?: false): Fields
export function getBeautyParams(records: Fields[], isList: true): Fields[]
export function getBeautyParams(given: Fields | Fields[]): Fields | Fields[] {
  return Array.isArray(given) ? given.map(withLineKeys) : withLineKeys(given)
}

export function checkIsLastPage(at: Record<'currentPage' | 'total' | 'size', number | string>): boolean {
  return Number(at.total) === 0 || Number(at.currentPage) === Math.ceil(Number(at.total) / Number(at.size))
}

export const checkType = (value: unknown): string => Object.prototype.toString.call(value).slice(8, -1)

export function deepClone<Value>(value: Value): Value
export function deepClone(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(deepClone)
  if (!isRecord(value) || checkType(value) !== 'Object') return value
  return Object.fromEntries(Object.entries(value).map(([key, kept]) => [key, deepClone(kept)]))
}

export const changeCanvasUnit = Number
