import type { Fields } from './fields'

export interface EventField {
  name: string
  label: string
  /** Labels by value; `accounts` for a choice of all accounts. */
  choices?: Record<string, string> | 'accounts'
}

/** An event outside the app, triggered by a form at /world or by POST /world/<name> with JSON. */
export interface SimulatedEvent {
  name: string
  label: string
  fields: EventField[]
  run(input: Fields): void
}
