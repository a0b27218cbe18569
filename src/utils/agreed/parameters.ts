import { storage } from '@/runtime/device'
import { decodeOnce } from '@/runtime/pages/address'
import { literal } from '../literal'
import { encode, queryString } from '../url/codec'

/** Also reads what follows a "#", as in shared links. If a key occurs twice, the last one counts. */
export function getUrlParamsToJson(address: string): Record<string, string> {
  const [, query = ''] = /^[^?]+\?(.+)$/s.exec(address) ?? []
  const pairs = query.split('&').flatMap((part) => [...part.matchAll(/=*([^=]+)=([^#]*)#?/gy)])
  return Object.fromEntries(pairs.map(([, key = '', value = '']) => [key, decodeOnce(value)]))
}

/** New values are encoded twice, as the page that shows an address decodes it once before loading it. */
export function addUrlParameter(address: string, record: object): string {
  const added = Object.entries(record).map(([key, value]) => [key.trim(), encode(String(value))])
  const all = Object.fromEntries([...Object.entries(getUrlParamsToJson(address)), ...added])
  return `${address.split('?', 1)[0]}?${queryString(all)}`
}

export function removeUrlParameter(address: string, name: string): string {
  const parameter = new RegExp(`([?&])${literal(name)}=[^&#]*(&?)`)
  return address
    .replace(parameter, (_all, before: string, after: string) => (after || before === '?' ? before : ''))
    .replace(/\?(?=#|$)/, '')
}

/** Use `queryString` of `utils/url/codec`. */
export function obj2UrlString(record: Record<string, unknown>): string {
  const pairs: string[] = []
  for (const key in record) if (record[key] !== '') pairs.push(`${key.trim()}=${record[key]}`)
  return pairs.length > 0 ? `?${pairs.join('&')}` : ''
}

export function getFormatTokenUrl(address: string): string {
  const token = storage.text('Jtoken')
  return decodeOnce(token ? addUrlParameter(address, { token }) : removeUrlParameter(address, 'token'))
}
