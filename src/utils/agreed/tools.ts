import { systemInfo } from '@/runtime/device'
import { entitiesToUtf16 } from '../emoji'
import { literal } from '../literal'

export { utf16toEntities as Jutf16toEntities } from '../emoji'

/** Answers of the server hold what was typed already. */
export const JuncodeUtf16 = (text: string | null | undefined): string => entitiesToUtf16(text) ?? ''

const MARKUP: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' }
const escape = (text: string) => text.replace(/[&<>"']/g, (sign) => MARKUP[sign] ?? '')

/** For the rich-text view: what the keyword hits is blue, and the name itself is never markup. Use `<marked-text>`. */
export function JhighlightKeyword(text: string, keyword: string): string {
  if (!keyword) return escape(text)
  // Splitting by a captured pattern puts the hits at the odd places.
  return text
    .split(new RegExp(`(${literal(keyword)})`, 'i'))
    .map((part, at) => (at % 2 ? `<span style="color: #1B89EE">${escape(part)}</span>` : escape(part)))
    .join('')
}

const NAVIGATION_BAR = 44

/** Where a page's content begins below a bar that the page draws itself. Use `<page-frame>`, which knows its bar. */
export const Jtop = () => `${systemInfo().statusBarHeight + NAVIGATION_BAR}px`

let waiting: ReturnType<typeof setTimeout> | undefined

/** For search fields: runs once the typing pauses. There is one timer for the whole app. Use `usePage().pause(500)`. */
export function Jdebounce(run: () => void) {
  clearTimeout(waiting)
  waiting = setTimeout(run, 500)
}

/** First and last second of a calendar month, in milliseconds; nothing for what is no month. */
export function JgetMonthBeginEnd(year: number | string, month: number | string) {
  const [fullYear, number] = [Math.trunc(Number(year)), Math.trunc(Number(month))]
  if (!fullYear || !number) return undefined
  const begin = new Date(fullYear, number - 1, 1).getTime()
  return { begin, end: new Date(fullYear, number, 1).getTime() - 1000 }
}
