export interface WatchHandler<Form> {
  get?(target: Form, field: string): unknown
  set?(target: Form, field: string, value: unknown): boolean
}

const isRecord = (value: unknown): value is object =>
  Array.isArray(value) || Object.prototype.toString.call(value) === '[object Object]'

/** Watches an object's fields in web views without `Proxy`. */
export class ProxyFallback<Form extends Record<string, unknown>> {
  targetCopy: Record<string, unknown>

  constructor(
    public target: Form,
    public handle: WatchHandler<Form>,
  ) {
    this.targetCopy = Object.fromEntries(Object.entries(target).map(([field, value]) => [field, this.clone(value)]))
  }

  clone(value: unknown): unknown {
    if (!isRecord(value)) return value
    return Object.fromEntries(Object.entries(value).map(([key, member]) => [key, this.clone(member)]))
  }

  /** Passes all reads and writes of fields to the handler. */
  init(): Record<string, unknown> {
    const { target, handle } = this
    for (const field of Object.keys(this.targetCopy)) {
      Object.defineProperty(this.targetCopy, field, {
        get: () => (handle.get ? handle.get(target, field) : target[field]),
        set: (value: unknown) => handle.set?.(target, field, value),
      })
    }
    return this.targetCopy
  }
}
