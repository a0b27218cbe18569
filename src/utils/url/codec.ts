import { decodeOnce } from '@/runtime/pages/address'

/** A length limit can cut an emoji in half, which would make the encoders throw. */
export const wellFormed = (text: string): string => text.replace(/\p{Surrogate}/gu, '\ufffd')

export const encode = (text: string): string => encodeURIComponent(wellFormed(text))

export const urlCodec = () => ({ encode, decode: decodeOnce })

const plain = (value: unknown): string => {
  const isText = typeof value === 'string' || typeof value === 'boolean' || Number.isFinite(value)
  return isText ? String(value) : ''
}

/** `{ id: 7, tags: [1, 2], none: null }` → `id=7&tags=1&tags=2&none=` */
export const queryString = (record?: object | null): string =>
  Object.entries(record ?? {})
    .flatMap(([key, value]) => [value].flat().map((one) => `${encode(key)}=${encode(plain(one))}`))
    .join('&')
