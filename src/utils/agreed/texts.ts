export { utf16toEntities as emojiToStr } from '../emoji'

/** Returns the last characters of a longer text. A text of exactly that length loses its last one. */
export function getPhoneLastNumber(phone: string | number, count = 4): string {
  const text = String(phone)
  return text.slice(text.length - count).slice(0, Math.max(0, text.length - 1))
}

export function getSafeName(name: string): string | undefined {
  const [first, second, third, ...rest] = name
  if (!first || !second) return undefined
  if (!third) return `${first}*`
  return rest.length > 0 ? `${first}**${rest.join('')}` : `${first}*${third}`
}

export const toHump = (text: string): string => text.replace(/_(\w)/g, (_all, next: string) => next.toUpperCase())
export const toLine = (text: string): string => text.replace(/[A-Z]/g, (capital) => `_${capital}`).toLowerCase()
