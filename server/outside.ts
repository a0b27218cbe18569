import type { FastifyInstance } from 'fastify'
import type { Fields } from './fields'
import type { World } from './world'

export interface OutsideField {
  name: string
  label: string
  /** What may be chosen, value by value with its text; `accounts` offers all accounts. */
  choices?: Record<string, string> | 'accounts'
  value?: string
}

/** Something that happens outside the app, offered at /world as a form and as POST /world/<name>. */
export interface OutsideEvent {
  name: string
  label: string
  fields: OutsideField[]
  run(input: Fields): void
}

export function outside(_http: FastifyInstance, _world: World) {}
