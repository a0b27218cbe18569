import { nextTick } from 'vue'
import { shortcuts } from '@/config/shortcuts'
import { launch, networkType, setAppBadge, storage, systemInfo } from '@/runtime/device'
import {
  addressedPage,
  setAppVisible,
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
import { isRestorable } from './roots'

/** Longest time in milliseconds that the splash screen hides a loading page. */
const VIEW_WITHIN = 5000

const LINE_CHECKED_EVERY = 30_000

/** Resolves once the top page is drawn. Until then, a link or maintenance can replace the first page. */
const topDrawn = (): Promise<void> =>
  new Promise((done) => {
    const page = topPage()
    page?.onReady(done)
    page?.onUnload(() => void topDrawn().then(done))
  })

/** Opens the first page and waits until it is drawn, for `VIEW_WITHIN` at most. */
async function draw(address: string) {
  const opened = reopen(address)
  const drawn = Promise.race([topDrawn(), new Promise((done) => setTimeout(done, VIEW_WITHIN))])
  await opened
  await drawn
}

/**
 * Opens the guide, sign-in or the entry page. After a reload, it restores the previous page if this account may see
 * it.
 */
export async function checkIsLogin(entry: string) {
  const addressed = addressedPage()
  const { JisLogin } = useJuser()
  const first = JisLogin ? entry : '/pages/main/JLogin/JLogin'
  const back = addressed && isRestorable(addressed, JisLogin) ? addressed : undefined
  // Invited users see the registration form before the guide.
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

/** Runs at the start and each time the app returns to the foreground. */
export async function onShow() {
  deepLinkListen()
  // The settings contain the newest version.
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

/** Connects a closed socket while the app is visible. Otherwise, messages from customers could be missed. */
async function keepLine() {
  const socket = useSocket()
  const isWanted = useJuser().JisLogin && !document.hidden && !socket.IsOpen
  if (isWanted && (await networkType()) !== 'none') socket.initWs()
}

export function followLife() {
  setInterval(() => void keepLine(), LINE_CHECKED_EVERY)
  // Another tab has signed in or out: the data shown here may belong to a different account.
  storage.onForeignChange('JisLogin', () => location.reload())
  launch.onShow(() => {
    setAppVisible(true)
    void onShow()
  })
  launch.onHide(() => {
    setAppVisible(false)
    onHide()
  })
}
