import type { Choice } from '@/model/choices'
import type { OrderStart, SortOrder } from '@/mvrUI/components/mvr-filter/menu'
import type { Loaded } from '@/runtime/ui'

/** A choice or an input: `text` for the user, `value` for the server. */
export interface Entry<Value = unknown> {
  text: string
  value: Value
}

export interface PicturedChoice<Value = unknown> extends Choice<Value> {
  /** URLs of the normal and the chosen state. */
  pictures?: readonly [string, string]
}

interface Field<Value> {
  /** A function, if it depends on several fields of the menu's panel. */
  title: string | (() => string)
  /** Never set. Carries the type of the value for the server. */
  gives?: Value
}

interface ChoiceRules {
  /** Index of the default choice. If undefined, nothing is marked at first. */
  start?: number
  /** By default, chips with `columns` per row. */
  as?: 'rows' | 'pictures'
  columns?: number
  /**
   * Effect of a second tap on the marked choice: reload the list, clear the choice, or remove only its mark. By
   * default none.
   */
  again?: 'asks' | 'clears' | 'unmarks'
  /** Key of a field that excludes this one: choosing one clears the other. */
  instead?: string
  /** The source of the choices. Until it has loaded, the menu shows a loading or error state. */
  from?: Pick<Loaded<unknown>, 'record' | 'failed' | 'reload'>
  /** The first choice means all. If chosen, the menu shows its own title again, but stays highlighted. */
  all?: boolean
}

export interface Choices<Value> extends Field<Value | ''>, ChoiceRules {
  kind: 'choices'
  list: () => readonly PicturedChoice<Value>[]
}

/**
 * A field to choose one of several options, which can be a function if they load later.
 * @example
 * choices('订单状态', [{ name: '待交车', value: 4 }])
 */
export const choices = <One extends PicturedChoice>(
  title: string,
  list: readonly One[] | (() => readonly One[]),
  rules: ChoiceRules = {},
): Choices<One['value']> => ({ kind: 'choices', title, list: typeof list === 'function' ? list : () => list, ...rules })

export interface Order<Value> extends Field<Value> {
  kind: 'order'
  ways: Record<SortOrder, Value>
  /** Initial direction of a list that is always sorted by this field. A tap reverses it. */
  start?: OrderStart
}

/**
 * A switch between unsorted, ascending and descending. `by` is the server's field name, or its value for each
 * direction.
 * @example
 * order('创建时间', 'create_time')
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
  /** Start and end are chosen separately, up to today, instead of in one calendar. */
  apart?: boolean
  /** Placeholders for missing days. */
  hints?: readonly [start: string, end: string]
  /** Converts two days (YYYY-MM-DD) for the server. By default, the start of each day in Unix seconds. */
  sent?: (start: string, end: string) => string
  /** Buttons for common ranges, such as 本月. */
  spans?: Record<string, () => Entry<string>>
}

export interface Days extends Field<string>, DayRules {
  kind: 'days'
}

/** A field for a range of days. */
export const days = (title: string, rules: DayRules = {}): Days => ({ kind: 'days', title, ...rules })

export interface Amounts extends Field<string> {
  kind: 'amounts'
  unit: string
}

/** A field for a minimum and a maximum amount. */
export const amounts = (title: string, unit = '元'): Amounts => ({ kind: 'amounts', title, unit })

export interface TextField extends Field<string> {
  kind: 'text'
  digits: boolean
  hint: string
}

/** A text field. */
export const textField = (title: string, { digits = false, hint = '请输入' } = {}): TextField => ({
  kind: 'text',
  title,
  digits,
  hint,
})

export interface Picked<Value> extends Field<Value | ''> {
  kind: 'picked'
  open: () => unknown
  /** Label of a button that clears the choice. */
  undo?: string
}

/**
 * A field whose value is chosen on another page, opened by `open`. Its result is passed to `filter.take(key, value,
 * name)`.
 */
export const picked = <Value>(title: string, open: () => unknown, undo = ''): Picked<Value> => ({
  kind: 'picked',
  title,
  open,
  undo,
})

export type AnyField = Choices<unknown> | Order<unknown> | Days | Amounts | TextField | Picked<unknown>

interface PanelRules {
  /** Fields that apply only after 确定; `true` for all. The others apply as soon as the list reloads. */
  needsConfirm?: readonly string[] | true
  /** Keys of other menus that 重 置 clears, too. */
  resets?: readonly string[]
  /** For panels of text fields: one button 搜索 instead of 重 置 and 确定. */
  typed?: boolean
  /** Key of the panel's only field, whose first choice means all. After 确定, the menu shows its choice. */
  only?: string
}

export interface Panel<Fields extends Record<string, AnyField> = Record<string, AnyField>> extends PanelRules {
  kind: 'panel'
  title: string | (() => string)
  fields: Fields
}

/**
 * Several fields in one menu.
 * @example
 * panel('更多', { createTime: days('创建时间'), amount: amounts('合同金额') })
 */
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

/** The values of all fields by key, as sent to the server. */
export type Asks<Of extends Menus> = Together<
  {
    [Key in keyof Of]: Of[Key] extends Panel<infer Fields>
      ? { [Inner in keyof Fields]: Gives<Fields[Inner]> }
      : { [Own in Key]: Gives<Of[Own]> }
  }[keyof Of]
>
