/** Mainland mobile number, with or without the country code. */
export const MOBILE = /^(?:(?:\+|00)86)?1[3-9]\d{9}$/
/** Without the country code, as stored for customers and accounts. */
export const BARE_MOBILE = /^1[3-9]\d{9}$/

/** Removes spaces and other separators, as in numbers copied from the contacts. */
export const stripSeparators = (number: string) => number.replace(/[^\d+]/g, '')

/** Removes the country code. */
export const bareMobile = (number: string) => number.replace(/^(\+|00)?86(?=1\d{10}$)/, '')

/** Normalizes a search for a phone number; other text is unchanged. */
export function normalizeSearch(text: string) {
  const number = bareMobile(stripSeparators(text))
  return BARE_MOBILE.test(number) ? number : text
}
