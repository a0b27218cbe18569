import { config } from '@/config'
import { askServer, systemInfo } from '@/runtime/device'
import { afterTap } from '@/runtime/ui'
import { emojiRead } from './emoji'
import { isRecord } from './record'
import { queryString } from './url/codec'

export interface Call {
  /** Path on the server, including its query. */
  url: string
  method: 'GET' | 'POST' | 'PUT' | 'DELETE'
  data?: unknown
  params?: Record<string, string | number>
  contentType?: string
}

/** The response, or an error message for the user. */
export type Outcome<Body> =
  | { status: number; body: Body }
  | { failed: string; status?: number; /** The server may have processed it nevertheless. */ unconfirmed?: true }

export const JSON_TYPE = 'application/json; charset=utf-8'
export const BUSY = '服务器繁忙，请稍后再试'
const UNREACHABLE = '网络连接失败，请稍后再试'
export const TIMED_OUT = 'Error: 请求超时'
const LONGEST_WAIT = 10_000

/** Sent with every request, to identify the app. */
export const appParams = () => ({
  version: config.APP_VERSION,
  os: systemInfo().platform,
  isShopSub: 1,
})

/** Always an address on the app's own server, whatever the page passes: the request contains the token. */
function addressOf({ url, params }: Call): string {
  const path = url.replace(/^\/+/, '')
  return `${config.API_SERVER}/${path}${params ? `${path.includes('?') ? '&' : '?'}${queryString(params)}` : ''}`
}

export async function send<Body>(call: Call): Promise<Outcome<Body>> {
  const body = call.data === undefined ? undefined : JSON.stringify(call.data)
  // A picture sent as text may take longer: a slow connection sends about ten characters a millisecond.
  const timeout = AbortSignal.timeout(Math.max(LONGEST_WAIT, Math.round((body?.length ?? 0) / 10)))
  // Only with a body: otherwise, browsers would ask a server at another address for permission before each request
  // (CORS).
  const headers: Record<string, string> = body === undefined ? {} : { 'Content-Type': call.contentType ?? JSON_TYPE }
  const timedOut = new Promise<never>((_, reject) => timeout.addEventListener('abort', reject))
  try {
    const request = { method: call.method, url: addressOf(call), headers, body, signal: timeout }
    const { status, text } = await Promise.race([askServer(request), timedOut])
    if (status < 200 || status > 299)
      return { failed: `${BUSY}：${status}`, status, unconfirmed: status >= 500 || undefined }
    const sent: Body = JSON.parse(text, emojiRead)
    // A guest network can respond in place of the server, with its own sign-in page.
    return isRecord(sent) ? { status, body: sent } : { failed: UNREACHABLE, unconfirmed: true }
  } catch {
    return { failed: timeout.aborted ? TIMED_OUT : UNREACHABLE, unconfirmed: true }
  } finally {
    await afterTap()
  }
}
