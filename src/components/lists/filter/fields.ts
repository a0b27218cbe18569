import type { Choice } from '@/model/choices'
import type { Loaded } from '@/runtime/ui'
import type { OrderStart, SortOrder } from '@/mvrUI/components/mvr-filter/menu'

/** What somebody chose or typed: as he reads it, and as the server is asked with it. */
export interface Entry<Value = unknown> {
  text: string
  value: Value
}

export interface PicturedChoice<Value = unknown> extends Choice<Value> {
  /** At rest and when chosen. */
  pictures?: readonly [string, string]
}

interface Field<Value> {
  /** A menu that tells what several fields of its panel say gives a function. */
  title: string | (() => string)
  /** Never there: tells the kind of value that the server is asked with. */
  gives?: Value
}

interface ChoiceRules {
  /** The place of the choice that holds until another one is made; else nothing is marked. */
  start?: number
  /** Else chips, so many to a row. */
  as?: 'rows' | 'pictures'
  columns?: number
  /** What a second tap on the marked choice does, in place of nothing: it also can take away the mark alone. */
  again?: 'asks' | 'clears' | 'unmarks'
  /** The key of another field that never holds together with this one. */
  instead?: string
  /** The record that brings the choices: until it is there, the open menu says how that stands. */
  from?: Pick<Loaded<unknown>, 'record' | 'failed' | 'reload'>
  /** The first choice stands for all: with it the menu says its title again, and stays marked as one that was used. */
  all?: boolean
}

export interface Choices<Value> extends Field<Value | ''>, ChoiceRules {
  kind: 'choices'
  list: () => readonly PicturedChoice<Value>[]
}

/** One of several: `choices('订单状态', [{ name: '待交车', value: 4 }])`. What comes later is given as a function. */
export const choices = <One extends PicturedChoice>(
  title: string,
  list: readonly One[] | (() => readonly One[]),
  rules: ChoiceRules = {},
): Choices<One['value']> => ({ kind: 'choices', title, list: typeof list === 'function' ? list : () => list, ...rules })

export interface Order<Value> extends Field<Value> {
  kind: 'order'
  ways: Record<SortOrder, Value>
  /** The list is always sorted by it: this way at first, then a tap turns it. */
  start?: OrderStart
}

/**
 * A switch from no order to rising and falling: `order('创建时间', 'create_time')` for lists that take the field and its
 * direction, else with what the server takes for each.
 */
export function order(title: string, by: string): Order<string[]>
export function order<Value>(title: string, by: Record<SortOrder, Value>, start?: OrderStart): Order<Value>
export function order<Value>(
  title: string,
  by: string | Record<SortOrder, Value>,
  start?: OrderStart,
): Order<string[]> | Order<Value> {
  if (typeof by !== 'string') return { kind: 'order', title, ways: by, start }
  return { kind: 'order', title, ways: { '': [], asc: [by, 'asc'], desc: [by, 'desc'] } }
}

interface DayRules {
  /** Two days that are chosen one by one, until today; else both in one calendar. */
  apart?: boolean
  /** What stands in the place of the days that are still missing. */
  hints?: readonly [start: string, end: string]
  /** What the server takes for two days as YYYY-MM-DD; else the first moment of each, in Unix seconds. */
  sent?: (start: string, end: string) => string
  /** Spans in reach of a tap: `{ 本月: () => [start, end] }`. */
  spans?: Record<string, () => Entry<string>>
}

export interface Days extends Field<string>, DayRules {
  kind: 'days'
}

/** A first and a last day: `days('创建时间')`. */
export const days = (title: string, rules: DayRules = {}): Days => ({ kind: 'days', title, ...rules })

export interface Amounts extends Field<string> {
  kind: 'amounts'
  unit: string
}

/** A lowest and a highest amount: `amounts('合同金额')`. */
export const amounts = (title: string, unit = '元'): Amounts => ({ kind: 'amounts', title, unit })

export interface Words extends Field<string> {
  kind: 'words'
  digits: boolean
  hint: string
}

/** Something typed: `words('联系人')`. */
export const words = (title: string, { digits = false, hint = '请输入' } = {}): Words => ({
  kind: 'words',
  title,
  digits,
  hint,
})

export interface Picked<Value> extends Field<Value | ''> {
  kind: 'picked'
  open: () => unknown
  /** Gives the menu a button by this name that takes the choice back. */
  undo?: string
}

/** Chosen on a page of its own, which `open` opens; what it answers goes into `filter.take(key, value, name)`. */
export const picked = <Value>(title: string, open: () => unknown, undo = ''): Picked<Value> => ({
  kind: 'picked',
  title,
  open,
  undo,
})

export type AnyField = Choices<unknown> | Order<unknown> | Days | Amounts | Words | Picked<unknown>

interface PanelRules {
  /** Which fields, or whether all, count once 确定 was tapped. The others do from the list's next beginning on. */
  waits?: readonly string[] | true
  /** Menus beside the panel that its 重 置 empties too. */
  resets?: readonly string[]
  /** Lines to type into, and one button 搜索 in place of 重 置 and 确定. */
  typed?: boolean
  /** Its one field, with choices of which the first stands for all: once 确定 was tapped, the menu says which one holds. */
  only?: string
}

export interface Panel<Fields extends Record<string, AnyField> = Record<string, AnyField>> extends PanelRules {
  kind: 'panel'
  title: string | (() => string)
  fields: Fields
}

/** Several fields under one menu: `panel('更多', { createTime: days('创建时间'), amount: amounts('合同金额') })`. */
export const panel = <Fields extends Record<string, AnyField>>(
  title: string | (() => string),
  fields: Fields,
  rules: PanelRules = {},
): Panel<Fields> => ({ kind: 'panel', title, fields, ...rules })

export type Menu = AnyField | Panel
export type Menus = Record<string, Menu>

type Gives<Of> = Of extends { gives?: infer Value } ? Value : never
type Together<Union> = (Union extends unknown ? (of: Union) => void : never) extends (of: infer All) => void
  ? All
  : never

/** What the fields of all menus and panels give, by their keys. */
export type Asks<Of extends Menus> = Together<
  {
    [Key in keyof Of]: Of[Key] extends Panel<infer Fields>
      ? { [Inner in keyof Fields]: Gives<Fields[Inner]> }
      : { [Own in Key]: Gives<Of[Own]> }
  }[keyof Of]
>
