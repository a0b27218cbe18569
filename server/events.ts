import type { Fields } from './fields'

export interface OutsideField {
  name: string
  label: string
  /** Labels by value; `accounts` for a choice of all accounts. */
  choices?: Record<string, string> | 'accounts'
}

/** An event outside the app, triggered by a form at /world or by POST /world/<name> with JSON. */
export interface OutsideEvent {
  name: string
  label: string
  fields: OutsideField[]
  run(input: Fields): void
}
