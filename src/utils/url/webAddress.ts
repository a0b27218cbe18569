import { decodeOnce } from '@/runtime/pages/address'
import { queryString } from './codec'

/**
 * The address that a web page shows. Most callers hand it over encoded once more; where one doesn't, the signs that
 * are encoded inside the address stay so. Only web addresses come out: a link can't run as code in this app.
 */
export function webAddress(weburl = ''): string {
  const address = (/[:/?]/.test(weburl) ? weburl : decodeOnce(weburl)).trim()
  return /^https?:\/\//i.test(address) ? address : `https://${address}`
}

/** Whatever else a page was opened with goes on to the address. */
export const withQuery = (address: string, passed: object): string =>
  `${address}${address.includes('?') ? '&' : '?'}${queryString(passed)}`
