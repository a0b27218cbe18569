import type { Fields } from './fields'

export interface OutsideField {
  name: string
  label: string
  /** What may be chosen, text by value; `accounts` offers every account. */
  choices?: Record<string, string> | 'accounts'
}

/** Something that happens outside the app: a form at /world and a call POST /world/<name> with JSON. */
export interface OutsideEvent {
  name: string
  label: string
  fields: OutsideField[]
  run(input: Fields): void
}
