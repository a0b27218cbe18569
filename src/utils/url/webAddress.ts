import { decodeOnce } from '@/runtime/pages/address'
import { queryString } from './codec'

/**
 * Returns the address for a web page. Most callers encode it once more. If one doesn't, encoded characters inside the
 * address stay as they are. Only web addresses are returned, so that a link can't run code in this app.
 */
export function webAddress(weburl = ''): string {
  const address = (/[:/?]/.test(weburl) ? weburl : decodeOnce(weburl)).trim()
  return /^https?:\/\//i.test(address) ? address : `https://${address}`
}

export const withQuery = (address: string, passed: object): string =>
  `${address}${address.includes('?') ? '&' : '?'}${queryString(passed)}`
