import type { Validator } from './schema'

type Test = (text: string) => string | undefined

/**
 * Returns a rule with the message of its first failing test. Empty values pass, as `required` is checked elsewhere.
 */
export const rule =
  (...tests: Test[]): Validator =>
  (_entry, value, callback) => {
    const text = String(value ?? '')
    for (const test of text ? tests : []) {
      const message = test(text)
      if (message) return callback(message)
    }
    callback()
  }

export const like =
  (form: RegExp, message: string): Test =>
  (text) =>
    form.test(text) ? undefined : message

export const worth =
  (accepts: (value: number) => boolean, message: string): Test =>
  (text) =>
    accepts(Number(text)) ? undefined : message

export const decimals =
  (least: number, most: number, message: string): Test =>
  (text) => {
    const count = text.split('.')[1]?.length ?? 0
    return count >= least && count <= most ? undefined : message
  }

/** Only these characters, written as in a character class. */
export const only = (characters: string, message: string): Validator =>
  rule(like(new RegExp(`^[${characters}]+$`), message))

export const either = (one: RegExp, other: RegExp) => new RegExp(`${one.source}|${other.source}`)
