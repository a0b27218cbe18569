import { ProxyFallback, type WatchHandler } from './ProxyFallback'
import { check, type FieldRule } from './schema'

type Rules = Record<string, FieldRule[]>
type FieldValidator = (value: unknown) => string | undefined

export interface FieldError {
  field: string
  message: string
}

/** Validates a form and keeps the current message of each field, also while the user types if `automatic`. */
export class ValidatorUtils<Form extends Record<string, unknown>> {
  /** Writing a field of this object validates it at once. */
  data: Form | ProxyFallback<Form>
  private validators = new Map<string, FieldValidator>()
  private readonly record: Form
  private readonly errMsg: Record<string, string | undefined>

  constructor(options: { rules: Rules; data: Form; errMsg?: Record<string, string | undefined>; automatic?: boolean }) {
    this.setRules(options.rules)
    this.data = this.record = options.data
    this.errMsg = options.errMsg ?? {}
    if (options.automatic ?? true) this.setProxyValidate()
  }

  get Data() {
    return this.record
  }

  get ErrMsg() {
    return this.errMsg
  }

  get Validators() {
    return this.validators
  }

  set Validators(validators) {
    this.validators = validators
  }

  setRules(rules: Rules, reset = true) {
    if (reset) this.validators = new Map()
    for (const [field, list] of Object.entries(rules)) this.validators.set(field, (value) => check(list, value))
  }

  setErrMsg(field: string, errors?: FieldError[]) {
    this.errMsg[field] = errors?.[0]?.message
  }

  /** Rejects with the first error of each failed field. */
  async validate(fields?: string | string[]): Promise<string | string[] | undefined> {
    const errors = this.test(fields)
    if (errors.length) throw errors
    return fields
  }

  setProxyValidate() {
    const handler: WatchHandler<Form> = {
      set: (target, field, value) => {
        Reflect.set(target, field, value)
        this.test(field)
        return true
      },
    }
    this.data = globalThis.Proxy ? new Proxy(this.record, handler) : new ProxyFallback(this.record, handler)
  }

  private test(fields?: string | string[]): FieldError[] {
    const named = fields === undefined ? undefined : [fields].flat()
    const errors: FieldError[] = []
    for (const [field, validator] of this.validators) {
      if (named && !named.includes(field)) continue
      const message = validator(this.record[field])
      const error = message ? [{ field, message }] : []
      this.setErrMsg(field, error)
      errors.push(...error)
    }
    return errors
  }
}
