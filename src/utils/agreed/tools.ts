import { systemInfo } from '@/runtime/device'
import { entitiesToUtf16 } from '../emoji'
import { literal } from '../literal'

export { utf16toEntities as Jutf16toEntities } from '../emoji'

/** Not needed for responses of the server: their emoji are already decoded. */
export const JuncodeUtf16 = (text: string | null | undefined): string => entitiesToUtf16(text) ?? ''

const MARKUP: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' }
const escape = (text: string) => text.replace(/[&<>"']/g, (sign) => MARKUP[sign] ?? '')

/**
 * Returns markup for the rich-text view, with the keyword in blue. The text itself is escaped. Use `<marked-text>`.
 */
export function JhighlightKeyword(text: string, keyword: string): string {
  if (!keyword) return escape(text)
  // Splitting by a captured pattern puts the matches at odd indexes.
  return text
    .split(new RegExp(`(${literal(keyword)})`, 'i'))
    .map((part, at) => (at % 2 ? `<span style="color: #1B89EE">${escape(part)}</span>` : escape(part)))
    .join('')
}

const NAVIGATION_BAR = 44

/**
 * Returns where the content begins on a page that draws its own bar. Use `<page-frame>`, which does this by itself.
 */
export const Jtop = () => `${systemInfo().statusBarHeight + NAVIGATION_BAR}px`

let waiting: ReturnType<typeof setTimeout> | undefined

/** Debounce for search fields, with one timer for the whole app. Use `usePage().debounce(500)`. */
export function Jdebounce(run: () => void) {
  clearTimeout(waiting)
  waiting = setTimeout(run, 500)
}

/** Returns the first and last second of a calendar month, in milliseconds; undefined for an invalid month. */
export function JgetMonthBeginEnd(year: number | string, month: number | string) {
  const [fullYear, number] = [Math.trunc(Number(year)), Math.trunc(Number(month))]
  if (!fullYear || !number) return undefined
  const begin = new Date(fullYear, number - 1, 1).getTime()
  return { begin, end: new Date(fullYear, number, 1).getTime() - 1000 }
}
