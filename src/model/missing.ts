type Empty = '' | false | undefined | void

/**
 * What a field needs: the words for an empty one; with a pattern or test, also the words for a wrong one (an empty
 * first text: it may stay empty); or a function of the whole form that gives the words itself.
 */
type Need<Form, Value> =
  | string
  | readonly [empty: string, right: RegExp | ((value: NonNullable<Value>) => boolean), wrong: string]
  | ((form: Form) => string | Empty)

export type Needs<Form> = { readonly [Field in keyof Form]?: Need<Form, Form[Field]> }

/** 0 is a value: an amount or a choice may be it. */
export const isBlank = (value: unknown) =>
  Array.isArray(value) ? value.length === 0 : String(value ?? '').trim() === '' || Number.isNaN(value)

function faultOf<Form, Value>(form: Form, value: Value, need: Need<Form, Value>): string | Empty {
  if (typeof need === 'function') return need(form)
  if (typeof need === 'string') return isBlank(value) && need
  const [empty, right, wrong] = need
  if (value === undefined || value === null || isBlank(value)) return empty
  const isRight = typeof right === 'function' ? right(value) : String(value).search(right) >= 0
  return !isRight && wrong
}

/**
 * The first thing that a form lacks, in the order in which the needs are written:
 * `missing(form, { name: '请输入客户姓名', phone: ['请输入手机号', isMobile, '手机号格式错误'] })`.
 */
export function missing<Form extends object>(form: Form, needs: Needs<Form>): string | undefined {
  for (const field in needs) {
    const need = needs[field]
    const fault = need && faultOf(form, form[field], need)
    if (fault) return fault
  }
  return undefined
}
