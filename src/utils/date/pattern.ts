const DEFAULT_PATTERN = 'yyyy-MM-dd hh:mm:ss'

/**
 * Formats a time with the letters y M d h m s q S. Only the first run of each letter is replaced. A single letter
 * gives no leading zero.
 */
export function writeDate(moment: number | Date, pattern: string): string {
  const date = new Date(moment)
  // The server sends 0 for an unset time.
  if (!date.getTime()) return ''
  const parts: [letters: RegExp, value: number][] = [
    [/M+/, date.getMonth() + 1],
    [/d+/, date.getDate()],
    [/h+/, date.getHours()],
    [/m+/, date.getMinutes()],
    [/s+/, date.getSeconds()],
    [/q+/, Math.floor(date.getMonth() / 3) + 1],
  ]
  const year = String(date.getFullYear())
  const start = (pattern || DEFAULT_PATTERN).replace(/y+/, (run) => year.slice(-run.length))
  return parts
    .reduce((text, [letters, value]) => text.replace(letters, (run) => twoDigits(value, run.length)), start)
    .replace('S', String(date.getMilliseconds()))
}

const twoDigits = (value: number, run: number) => (run === 1 ? String(value) : String(value).padStart(2, '0'))
