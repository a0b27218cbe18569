import { networkType, storage } from '@/runtime/device'
import { currentRoute, relaunch, topPage } from '@/runtime/pages'
import { showToast } from '@/runtime/ui'
import { messageOf, type Envelope, type Reply } from './envelope'
import { appParams, BUSY, JSON_TYPE, send, type Call } from './http'
import { otherUser, sameSession, session } from './session'
import { showTips } from './system'

export interface RequestOptions extends Omit<Call, 'params'> {
  /** Sends no token: for signing in, registering and the platform's settings. */
  noNeedToken?: boolean
  isApplicationJson?: boolean
  /** Whether sending the request twice would do it twice. By default, only for POST. */
  unsafeToRepeat?: boolean
  /** For calls that end the session. If they are refused, it isn't ended again. */
  endsSession?: boolean
}

/** Some calls use other names for the code. */
interface Body<Data> extends Envelope<Data> {
  status?: number | string
  msgCode?: number | string
  errorCode?: number | string
}

const OFFLINE = '当前无网络，请检查网络配置后重试'
const SESSION_OVER = '登录token失效,请重新登录'
/** Pending requests that the server would execute twice if they were repeated. */
export const pendingWrites = new Set<symbol>()

const MAINTENANCE_PAGE = '/pages/login/underMaintenance/underMaintenance'

/** Sends a request to the back end. Never rejects: `Reply` includes errors. */
export async function request<Data = unknown>(options: RequestOptions): Promise<Reply<Data>> {
  const { url, method, data, noNeedToken, contentType, isApplicationJson, unsafeToRepeat, endsSession } = options
  const same = sameSession()
  /** Whether the token has changed since: the refusal then doesn't concern the current session. */
  const outdated = () => !noNeedToken && !same()
  const isOther = otherUser()
  const network = watchNetwork()

  // Calls without a token sign in, register or read. They can be repeated safely.
  const safety = (unsafeToRepeat ?? method === 'POST') && !noNeedToken ? 'unsafeToRepeat' : 'safeToRepeat'
  const mark = Symbol(url)
  if (safety === 'unsafeToRepeat') pendingWrites.add(mark)
  const outcome = await send<Body<Data>>({
    url,
    method,
    data,
    contentType: isApplicationJson ? JSON_TYPE : contentType,
    params: noNeedToken ? appParams() : { my_token: storage.text('Jtoken'), ...appParams() },
  })

  pendingWrites.delete(mark)

  if ('failed' in outcome) {
    if (isOther()) return { message: outcome.failed, isShown: true }
    if (outcome.status !== 401)
      return {
        ...showError(network.offline ? OFFLINE : outcome.failed, method === 'GET'),
        unconfirmed: outcome.unconfirmed && (network.offline ? 'safeToRepeat' : safety),
      }
    if (endsSession) return { code: 401, message: SESSION_OVER }
    if (outdated()) return { message: SESSION_OVER }
    void session.signOut({ relaunchAfter: 2000 })
    return showError(SESSION_OVER)
  }

  const { status, body } = outcome
  const message = messageOf(body)
  if (status !== 200) return showError(message || BUSY)
  switch (Number(body.code ?? body.status ?? body.msgCode ?? body.errorCode)) {
    case 401:
    case 403:
      if (endsSession) return { code: 401, message }
      if (!storage.text('Jtoken') || outdated()) return undefined
      showTips(message || SESSION_OVER)
      await session.signOut()
      return { message, isShown: true }
    case 886:
      await closeForMaintenance(message)
      return { message, isShown: true }
    default:
      return body
  }
}

/**
 * Shows an error. With `isLowPriority`, for data that failed to load, it doesn't replace the message about what the
 * user has just done.
 */
function showError(message: string, isLowPriority = false) {
  showToast({ title: message, isLowPriority })
  return { message, isShown: true }
}

/** Shows that the phone is offline. Also ends pull to refresh, which would turn forever. */
export function showOffline(duration: number) {
  showToast({ title: OFFLINE, duration, isLowPriority: true })
  const page = topPage()
  if (page) page.refreshing.value = false
}

/** Shows a warning if the phone is offline. The request is sent nevertheless. */
function watchNetwork() {
  const network = { offline: false }
  const warn = () => {
    network.offline = true
    showOffline(2000)
  }
  networkType().then(
    (type) => type === 'none' && warn(),
    () => {},
  )
  return network
}

async function closeForMaintenance(message: string) {
  // Several requests may report it at once. The page needs to open only once.
  if (currentRoute() === MAINTENANCE_PAGE && storage.get('maintainTxt') === message) return
  storage.set('maintainTxt', message)
  await relaunch(MAINTENANCE_PAGE).catch(() => {})
}
