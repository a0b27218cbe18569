/** An amount as received. Invalid ones count as 0. */
export type Amount = number | string | null | undefined

/**
 * `digits` with the decimal point `places` from the right. Floating-point numbers would turn 2.01 万 into 20099 yuan.
 */
interface Decimal {
  digits: bigint
  places: number
}

const NUMERAL = /^([+-]?)(\d*)(?:\.(\d*))?(?:e([+-]?\d{1,3}))?$/i

function read(amount: Amount): Decimal {
  const text = String(amount ?? '')
    .trim()
    .replaceAll(',', '')
  const [, sign = '', whole = '', part = '', exponent = '0'] = NUMERAL.exec(text) ?? []
  if (!whole && !part) return { digits: 0n, places: 0 }
  const digits = BigInt(sign + whole + part)
  const places = part.length - Number(exponent)
  return places < 0 ? { digits: digits * 10n ** BigInt(-places), places: 0 } : { digits, places }
}

function write({ digits, places }: Decimal): string {
  const sign = digits < 0n ? '-' : ''
  const text = String(digits < 0n ? -digits : digits).padStart(places + 1, '0')
  const point = text.length - places
  return sign + text.slice(0, point) + (places ? `.${text.slice(point)}` : '')
}

function sum(a: Decimal, b: Decimal): Decimal {
  const places = Math.max(a.places, b.places)
  const shifted = (of: Decimal) => of.digits * 10n ** BigInt(places - of.places)
  return { digits: shifted(a) + shifted(b), places }
}

function product(a: Decimal, b: Decimal): Decimal {
  return { digits: a.digits * b.digits, places: a.places + b.places }
}

export const numberOf = (amount: Amount): number => Number(write(read(amount)))

export const plus = (...amounts: Amount[]): number =>
  Number(write(amounts.map(read).reduce(sum, { digits: 0n, places: 0 })))

export const times = (amount: Amount, factor: Amount): number => Number(write(product(read(amount), read(factor))))

export const minus = (amount: Amount, less: Amount): number => plus(amount, times(less, -1))

export const wanOf = (yuan: Amount): number => times(yuan, 0.0001)

/** Fixed number of decimals, with halves rounded away from zero. */
export function fixed(amount: Amount, decimals = 2): string {
  const { digits, places } = read(amount)
  if (places <= decimals) return write({ digits: digits * 10n ** BigInt(decimals - places), places: decimals })
  const unit = 10n ** BigInt(places - decimals)
  const half = digits < 0n ? -unit / 2n : unit / 2n
  return write({ digits: (digits + half) / unit, places: decimals })
}

/** 1234567.8 → "1,234,567.80". */
export const groupThousands = (amount: Amount, decimals = 2): string =>
  fixed(amount, decimals).replace(/\B(?=(\d{3})+\.)/g, ',')

/** Limits typed yuan to two decimals. */
export const inCents = (typed: string): string => typed.replace(/(\.\d\d)\d+/, '$1')
