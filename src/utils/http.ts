import axios, { isAxiosError } from 'axios'
import { config } from '@/config'
import { systemInfo } from '@/runtime/device'
import { isRecord } from './record'

export interface Call {
  /** Path below the server, with its own query. */
  url: string
  method: 'GET' | 'POST' | 'PUT' | 'DELETE'
  data?: unknown
  params?: Record<string, string | number>
  contentType?: string
}

/** What came back or, in words for the user, why nothing did. */
export type Outcome<Body> = { status: number; body: Body } | { failed: string; status?: number }

export const JSON_TYPE = 'application/json; charset=utf-8'
export const BUSY = '服务器繁忙，请稍后再试'
const UNREACHABLE = '网络连接失败，请稍后再试'
const TIMED_OUT = 'Error: 请求超时'

const server = axios.create({
  baseURL: config.API_SERVER,
  // The token goes to our own server only, whatever address a page passes.
  allowAbsoluteUrls: false,
  timeout: 10_000,
  transitional: { clarifyTimeoutError: true },
  // With null in place of nothing, a call without a body keeps its content type.
  transformRequest: [(data) => (data === undefined ? null : JSON.stringify(data))],
})

/** Asked once: the phone measures its screen for the answer. */
let os: string | undefined

/** Every call tells which app asks. */
export const appParams = () => ({
  version: config.APP_VERSION,
  os: (os ??= systemInfo().platform),
  isShopSub: 1,
})

export async function send<Body>({ contentType = JSON_TYPE, ...call }: Call): Promise<Outcome<Body>> {
  try {
    const { status, data } = await server.request<Body>({ ...call, headers: { 'Content-Type': contentType } })
    // A guest network can answer in the server's place, with its own sign-in page.
    return isRecord(data) ? { status, body: data } : { failed: UNREACHABLE }
  } catch (error) {
    const status = isAxiosError(error) ? error.response?.status : undefined
    if (status) return { failed: `${BUSY}：${status}`, status }
    return { failed: isAxiosError(error) && error.code === 'ETIMEDOUT' ? TIMED_OUT : UNREACHABLE }
  }
}
