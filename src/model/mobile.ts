/** A mainland number, also as the phone book of a phone writes it. */
export const MOBILE = /^(?:(?:\+|00)86)?1[3-9]\d{9}$/
/** As customers and accounts are kept by it. */
export const BARE_MOBILE = /^1[3-9]\d{9}$/

/** A number as fields take it: one copied from the contacts has blanks between its groups. */
export const dialled = (number: string) => number.replace(/[^\d+]/g, '')

/** The same without the sign of the country: customers are kept by it. */
export const bareMobile = (number: string) => number.replace(/^(\+|00)?86(?=1\d{10}$)/, '')

/** What a search asks for: the number that customers are kept by, however a phone has copied it, or else the words. */
export function sought(words: string) {
  const number = bareMobile(dialled(words))
  return BARE_MOBILE.test(number) ? number : words
}
