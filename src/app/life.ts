import { nextTick } from 'vue'
import { shortcuts } from '@/config/shortcuts'
import { launch, networkType, setAppBadge, storage, systemInfo } from '@/runtime/device'
import {
  addressedPage,
  appShown,
  currentRoute,
  onMiddleButton,
  pushPage,
  reopen,
  showOverlay,
  topPage,
} from '@/runtime/pages'
import { hideLoading } from '@/runtime/ui'
import { useJuser, useMessage, useSocket, useSystem, useUser } from '@/store'
import { checkAppUpdate } from '@/utils/appUpdate'
import { fromJson, isRecord } from '@/utils/record'
import { uploadWaitingLog } from '@/utils/writeTxt'
import { addWakeUpEventListener, deepLinkListen } from './links'
import { uniPush } from './notices'
import { mayComeBack } from './roots'

/** The splash hides a page that is still loading, but not for ever. */
const VIEW_WITHIN = 5000

const LINE_CHECKED_EVERY = 30_000

/** A link, or a notice of maintenance, can put another page in the place of the first one before that is drawn. */
const topDrawn = (): Promise<void> =>
  new Promise((done) => {
    const page = topPage()
    page?.onReady(done)
    page?.onUnload(() => void topDrawn().then(done))
  })

/** Opens the first page, and lasts until there is something to see. */
async function draw(address: string) {
  const opened = reopen(address)
  const drawn = Promise.race([topDrawn(), new Promise((done) => setTimeout(done, VIEW_WITHIN))])
  await opened
  await drawn
}

/** Guide, sign-in or the app itself. A page that a reload has brought back stays if this account may see it. */
export async function checkIsLogin(entry: string) {
  const addressed = addressedPage()
  const { JisLogin } = useJuser()
  const first = JisLogin ? entry : '/pages/main/JLogin/JLogin'
  const back = addressed && mayComeBack(addressed, JisLogin) ? addressed : undefined
  // An invitation leads to its form before anybody has seen the guide.
  const isInvited = back?.startsWith('/pages/shop/subAccountRegister/subAccountRegister')
  if (!storage.get('launchFlag') && !isInvited) await draw('/pages/main/guide/guide')
  else await draw(back ?? first).catch(() => draw(first))
  launch.closeSplash()
}

export async function onLaunch(entry: string) {
  const decided = checkIsLogin(entry)
  useSystem().updateClientIMEI()
  onMiddleButton(() => showOverlay('minButtonMessage'))
  uniPush()
  launch.installShortcuts(shortcuts)
  await decided
}

/** Each time the app comes to the front, its start included. */
export async function onShow() {
  deepLinkListen()
  // The settings name the newest version.
  void useUser()
    .updateSystemSet()
    .then(() => checkAppUpdate())
  setAppBadge(0)
  addWakeUpEventListener()
  if (useJuser().JisLogin) {
    void keepLine()
    void useMessage().queryMsgList()
    await useJuser().JupdateUserInfo()
    void useJuser().vuexApi_getIndexNumCount()
    openShortcut()
  }
  void uploadWaitingLog()
}

export function onHide() {
  if (useJuser().JisLogin) void uploadWaitingLog()
  hideLoading()
}

function openShortcut() {
  if (systemInfo().platform === 'android') {
    const path = launch.intentExtra('path')
    if (path) void nextTick(() => pushPage(path).then(() => launch.removeIntentExtra('path'))).catch(() => {})
    return
  }
  if (launch.launcher() !== 'shortcut') return
  const target = shortcuts.find(({ id }) => id === shortcutType(launch.arguments()))
  if (target && target.path !== currentRoute()) void pushPage(target.path)
  launch.setArguments('')
}

function shortcutType(text: string): unknown {
  const given = fromJson(text)
  return isRecord(given) ? given.type : undefined
}

/** Whatever page is open: who looks at the app must not miss a customer after the server has closed the line. */
async function keepLine() {
  const socket = useSocket()
  const isWanted = useJuser().JisLogin && !document.hidden && !socket.IsOpen
  if (isWanted && (await networkType()) !== 'none') socket.initWs()
}

export function followLife() {
  setInterval(() => void keepLine(), LINE_CHECKED_EVERY)
  // What stands here belongs to an account that another tab has left, or entered.
  storage.onForeignChange('JisLogin', () => location.reload())
  launch.onShow(() => {
    appShown(true)
    void onShow()
  })
  launch.onHide(() => {
    appShown(false)
    onHide()
  })
}
