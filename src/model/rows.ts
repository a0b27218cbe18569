import { isRecord } from '@/utils/record'

type Fields = Record<string, unknown>

/** Texts and numbers keep their places, so that what stands for a gap never moves the others in a chart. */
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
 * A record as its pages rely on it: whatever stands in the blank one is there and of the same kind, also when the
 * server left it out or wrote a number as text. A list is told by one blank row, text or number (`['']`, `[0]`); an
 * empty one takes what comes. All other fields stay as they came.
 */
export function recordLike<Of extends object>(blank: Of, sent: unknown): Of {
  const given: Fields = isRecord(sent) ? sent : {}
  const known = Object.entries(blank).map(([key, value]) => [key, valueLike(value, given[key])])
  return { ...blank, ...given, ...Object.fromEntries(known) }
}

/** The same for a record that may be half empty: what the server left out stays away. */
export function partLike<Of extends object>(blank: Of, sent: unknown): Partial<Of> {
  const given = Object.entries(isRecord(sent) ? sent : {})
  const kinds = new Map<string, unknown>(Object.entries(blank))
  const there = given.filter(([key, value]) => !kinds.has(key) || (value ?? undefined) !== undefined)
  const part: object = Object.fromEntries(there.map(([key, value]) => [key, valueLike(kinds.get(key), value)]))
  return part
}

/** The server writes a list with gaps as a record whose names are numbers. */
export function listFrom(sent: unknown): unknown[] {
  if (Array.isArray(sent)) return sent
  return isRecord(sent) && Object.keys(sent).every((key) => /^\d+$/.test(key)) ? Object.values(sent) : []
}

/** Ids come as numbers or as text. */
export const idsFrom = (sent: unknown): number[] => listFrom(sent).map(Number).filter(Number.isFinite)

/** One broken row must not cost the others: what is no record, or has no id to tell it apart, is left out. */
export function rowsLike<Of extends object>(blank: Of, sent: unknown): Of[] {
  const rows = listFrom(sent).filter((row) => isRecord(row) && (!('id' in blank) || (row.id ?? '') !== ''))
  return rows.map((row) => recordLike(blank, row))
}

/** The rows of one page of a longer list; nothing for what is no page. */
export const pageLike = <Of extends object>(blank: Of, sent: unknown): Of[] | undefined =>
  isRecord(sent) && typeof sent.data === 'object' ? rowsLike(blank, sent.data) : undefined
