/**
 * Validates a value for its entry in the rule list. Calls back immediately, with a message if the value is invalid.
 */
export type Validator = (rule: unknown, value: unknown, callback: (message?: string) => void) => void

export type Trigger = 'change' | 'blur'

export interface FieldRule {
  required?: boolean
  /** Shown for any failure of this entry. */
  message?: string
  /** Characters of a text, or entries of a list. */
  min?: number
  max?: number
  pattern?: RegExp
  validator?: Validator
  /** Events for which this entry is checked; all by default. */
  trigger?: Trigger | Trigger[]
}

const isEmpty = (value: unknown) => (Array.isArray(value) ? value.length === 0 : String(value ?? '').trim() === '')

function fits({ min = 0, max = Infinity, pattern }: FieldRule, value: unknown): boolean {
  const { length } = Array.isArray(value) ? value : String(value)
  return length >= min && length <= max && (!pattern || String(value).search(pattern) >= 0)
}

function messageOf(rule: FieldRule, value: unknown): string | undefined {
  const empty = isEmpty(value)
  if (rule.required && empty) return '请填写此项'
  if (!empty && !fits(rule, value)) return '格式不正确'
  let error: string | undefined
  rule.validator?.(rule, value, (message) => (error = message))
  return error
}

/** Returns the first message for a value. With a trigger, only checks the entries for it. */
export function check(rules: FieldRule[], value: unknown, trigger?: Trigger): string | undefined {
  for (const rule of rules) {
    if (trigger && rule.trigger && ![rule.trigger].flat().includes(trigger)) continue
    const message = messageOf(rule, value)
    if (message) return rule.message || message
  }
  return undefined
}
