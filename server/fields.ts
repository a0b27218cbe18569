import { entitiesToUtf16 } from '../src/utils/emoji'

/** Reads request data leniently: numbers may be text, and any key may be missing. */
export class Fields {
  readonly all: Record<string, unknown>

  constructor(sent: unknown) {
    this.all = isRecord(sent) ? sent : {}
  }

  has(key: string): boolean {
    return Object.hasOwn(this.all, key)
  }

  raw(key: string): unknown {
    return this.has(key) ? this.all[key] : undefined
  }

  /** Decodes emoji sent as HTML entities. */
  text(key: string): string {
    const value = this.raw(key)
    return typeof value === 'string'
      ? (entitiesToUtf16(value) ?? '')
      : typeof value === 'number' || typeof value === 'boolean'
        ? `${value}`
        : ''
  }

  textFields<Key extends string>(keys: readonly Key[]): Record<Key, string> {
    return Object.fromEntries(keys.map((key) => [key, this.text(key)])) as Record<Key, string>
  }

  number(key: string, otherwise = 0): number {
    const text = this.text(key).trim()
    const value = Number(text)
    return text && Number.isFinite(value) ? value : otherwise
  }

  choice<Of extends string>(key: string, choices: readonly Of[]): Of {
    const found = choices.find((choice) => choice === this.text(key))
    if (!found) throw new Error(`${key} 应为 ${choices.join('、')}`)
    return found
  }

  list(key: string): unknown[] {
    const value = this.raw(key)
    return Array.isArray(value) ? value : []
  }

  /** Strings of a list, such as URLs of pictures. */
  texts(key: string): string[] {
    return this.list(key).filter((value) => typeof value === 'string')
  }

  record(key: string): Fields {
    return new Fields(this.raw(key))
  }

  /** Returns the message of the first empty field. */
  missing(messages: Record<string, string>): string | undefined {
    return Object.entries(messages).find(([key]) => !this.text(key).trim())?.[1]
  }
}

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
