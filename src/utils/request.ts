import { networkType, storage } from '@/runtime/device'
import { currentRoute, relaunch, topPage } from '@/runtime/pages'
import { showToast } from '@/runtime/ui'
import { wordsOf, type Envelope, type Reply } from './envelope'
import { appParams, BUSY, JSON_TYPE, send, type Call } from './http'
import { otherPerson, sameSession, session } from './session'
import { showTips } from './system/feedback'

export interface RequestOptions extends Omit<Call, 'params'> {
  /** Leaves the token out: signing in, registering, the platform's settings. */
  noNeedToken?: boolean
  isApplicationJson?: boolean
  /** Whether it is done twice when it is sent twice. If nothing is said, a POST is, a PUT or DELETE isn't. */
  countsTwice?: boolean
  /** For the calls by which a refused session ends: their own refusal must not end it again. */
  endsSession?: boolean
}

/** Some calls answer under other names. */
interface Body<Data> extends Envelope<Data> {
  status?: number | string
  msgCode?: number | string
  errorCode?: number | string
}

const OFFLINE = '当前无网络，请检查网络配置后重试'
const SESSION_OVER = '登录token失效,请重新登录'
/** Calls on their way that the server would do twice if they were sent twice. */
export const underway = new Set<symbol>()

const MAINTENANCE_PAGE = '/pages/login/underMaintenance/underMaintenance'

/** The app's way to the back end. It never rejects: `Reply` tells what can come back. */
export async function request<Data = unknown>(options: RequestOptions): Promise<Reply<Data>> {
  const { url, method, data, noNeedToken, contentType, isApplicationJson, countsTwice, endsSession } = options
  const same = sameSession()
  /** The refusal of an older token says nothing about the one that is stored now. */
  const outdated = () => !noNeedToken && !same()
  const isOther = otherPerson()
  const network = watchNetwork()

  // Calls without a token sign in, register or read: sent twice, they do no harm.
  const lost = (countsTwice ?? method === 'POST') && !noNeedToken ? 'twice' : 'harmless'
  const mark = Symbol(url)
  if (lost === 'twice') underway.add(mark)
  const outcome = await send<Body<Data>>({
    url,
    method,
    data,
    contentType: isApplicationJson ? JSON_TYPE : contentType,
    params: noNeedToken ? appParams() : { my_token: storage.text('Jtoken'), ...appParams() },
  })

  underway.delete(mark)

  if ('failed' in outcome) {
    if (isOther()) return { message: outcome.failed, told: true }
    if (outcome.status !== 401)
      return {
        ...refused(network.offline ? OFFLINE : outcome.failed, method === 'GET'),
        lost: outcome.lost && (network.offline ? 'harmless' : lost),
      }
    if (endsSession) return { code: 401, message: SESSION_OVER }
    if (outdated()) return { message: SESSION_OVER }
    void session.signOut({ relaunchAfter: 2000 })
    return refused(SESSION_OVER)
  }

  const { status, body } = outcome
  const message = wordsOf(body)
  if (status !== 200) return refused(message || BUSY)
  switch (Number(body.code ?? body.status ?? body.msgCode ?? body.errorCode)) {
    case 401:
    case 403:
      if (endsSession) return { code: 401, message }
      if (!storage.text('Jtoken') || outdated()) return undefined
      showTips(message || SESSION_OVER)
      await session.signOut()
      return { message, told: true }
    case 886:
      await closeForMaintenance(message)
      return { message, told: true }
    default:
      return body
  }
}

/** A reading that got lost never takes the place of what the user reads about his own deed. */
function refused(message: string, isPatient = false) {
  showToast({ title: message, isPatient })
  return { message, told: true }
}

/** Without network a refresh would turn for ever. */
export function tellOffline(duration: number) {
  showToast({ title: OFFLINE, duration, isPatient: true })
  const page = topPage()
  if (page) page.refreshing.value = false
}

/** Warns a phone without network; the call goes out all the same. */
function watchNetwork() {
  const network = { offline: false }
  const warn = () => {
    network.offline = true
    tellOffline(2000)
  }
  networkType().then(
    (type) => type === 'none' && warn(),
    () => {},
  )
  return network
}

async function closeForMaintenance(message: string) {
  // Several calls at once hear of it; the page need not open anew for each.
  if (currentRoute() === MAINTENANCE_PAGE && storage.get('maintainTxt') === message) return
  storage.set('maintainTxt', message)
  await relaunch(MAINTENANCE_PAGE).catch(() => {})
}
