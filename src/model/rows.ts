import { isRecord } from '@/utils/record'

type Fields = Record<string, unknown>

/** Texts and numbers keep their positions, as in a chart a dropped gap would shift the others. */
function listLike([blank]: unknown[], sent: unknown): unknown[] {
  if (isRecord(blank)) return rowsLike(blank, sent)
  return listFrom(sent).map((value) => valueLike(blank, value))
}

function valueLike(blank: unknown, sent: unknown): unknown {
  if (Array.isArray(blank)) return listLike(blank, sent)
  if (isRecord(blank)) return recordLike(blank, sent)
  if (sent === undefined || sent === null) return blank
  if (typeof blank === 'number') return sent === '' || Number.isNaN(Number(sent)) ? blank : Number(sent)
  if (typeof blank === 'string') return typeof sent === 'object' ? blank : String(sent)
  if (typeof blank === 'boolean') return sent !== '0' && Boolean(sent)
  return sent
}

/**
 * Normalizes a record: every field of `blank` exists and has the same type, even if the server omitted it or sent a
 * number as text. Lists are described by one blank item (`['']`, `[0]`); an empty list accepts anything. Other fields
 * are unchanged.
 */
export function recordLike<Of extends object>(blank: Of, sent: unknown): Of {
  const given: Fields = isRecord(sent) ? sent : {}
  const known = Object.entries(blank).map(([key, value]) => [key, valueLike(value, given[key])])
  return { ...blank, ...given, ...Object.fromEntries(known) }
}

/** Like `recordLike`, but without adding missing fields. */
export function partLike<Of extends object>(blank: Of, sent: unknown): Partial<Of> {
  const given = Object.entries(isRecord(sent) ? sent : {})
  const kinds = new Map<string, unknown>(Object.entries(blank))
  const present = given.filter(([key, value]) => !kinds.has(key) || (value ?? undefined) !== undefined)
  const part: object = Object.fromEntries(present.map(([key, value]) => [key, valueLike(kinds.get(key), value)]))
  return part
}

/** The server sends lists with gaps as objects with numeric keys. */
export function listFrom(sent: unknown): unknown[] {
  if (Array.isArray(sent)) return sent
  return isRecord(sent) && Object.keys(sent).every((key) => /^\d+$/.test(key)) ? Object.values(sent) : []
}

/** Ids may be numbers or text. */
export const idsFrom = (sent: unknown): number[] => listFrom(sent).map(Number).filter(Number.isFinite)

/** Skips invalid rows: those that aren't objects or lack an id. */
export function rowsLike<Of extends object>(blank: Of, sent: unknown): Of[] {
  const rows = listFrom(sent).filter((row) => isRecord(row) && (!('id' in blank) || (row.id ?? '') !== ''))
  return rows.map((row) => recordLike(blank, row))
}

/** Rows of one page of a list; undefined if the response isn't a page. */
export const pageLike = <Of extends object>(blank: Of, sent: unknown): Of[] | undefined =>
  isRecord(sent) && typeof sent.data === 'object' ? rowsLike(blank, sent.data) : undefined
