type Empty = '' | false | undefined | void

/**
 * Requirement for a field. Either the message if it is empty; or, with a pattern or test, also the message if it is
 * invalid (an empty first message makes it optional); or a function of the whole form that returns the message.
 */
type Need<Form, Value> =
  | string
  | readonly [empty: string, right: RegExp | ((value: NonNullable<Value>) => boolean), wrong: string]
  | ((form: Form) => string | Empty)

export type Needs<Form> = { readonly [Field in keyof Form]?: Need<Form, Form[Field]> }

/** 0 is a value. */
export const isBlank = (value: unknown) =>
  Array.isArray(value) ? value.length === 0 : String(value ?? '').trim() === '' || Number.isNaN(value)

function errorFor<Form, Value>(form: Form, value: Value, need: Need<Form, Value>): string | Empty {
  if (typeof need === 'function') return need(form)
  if (typeof need === 'string') return isBlank(value) && need
  const [empty, right, wrong] = need
  if (value === undefined || value === null || isBlank(value)) return empty
  const isRight = typeof right === 'function' ? right(value) : String(value).search(right) >= 0
  return !isRight && wrong
}

/** Validation error. `name` is the field's key in the form, and the `name` of its row. */
export interface FieldError {
  name: string
  message: string
}

/**
 * Error of the first missing or invalid field, in the order of `needs`.
 *
 * @example
 * missing(form, { name: '请输入客户姓名', phone: ['请输入手机号', isMobile, '手机号格式错误'] })
 */
export function missing<Form extends object>(form: Form, needs: Needs<Form>): FieldError | undefined {
  for (const name in needs) {
    const need = needs[name]
    const message = need && errorFor(form, form[name], need)
    if (message) return { name, message }
  }
  return undefined
}
