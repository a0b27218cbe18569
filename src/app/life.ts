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
const LONGEST_SPLASH = 5000

const CONNECTION_CHECK_EVERY = 30_000

/** Resolves once the top page is ready. Until then, a link or maintenance can replace the first page. */
const topPageReady = (): Promise<void> =>
  new Promise((done) => {
    const page = topPage()
    page?.onReady(done)
    page?.onUnload(() => void topPageReady().then(done))
  })

/** Opens the first page and waits until it is ready, for `LONGEST_SPLASH` at most. */
async function openFirstPage(address: string) {
  const opened = reopen(address)
  const ready = Promise.race([topPageReady(), new Promise((done) => setTimeout(done, LONGEST_SPLASH))])
  await opened
  await ready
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
  if (!storage.get('launchFlag') && !isInvited) await openFirstPage('/pages/main/guide/guide')
  else await openFirstPage(back ?? first).catch(() => openFirstPage(first))
  launch.closeSplash()
}

export async function onLaunch(entry: string) {
  const firstPage = checkIsLogin(entry)
  useSystem().updateClientIMEI()
  onMiddleButton(() => showOverlay('minButtonMessage'))
  uniPush()
  launch.installShortcuts(shortcuts)
  await firstPage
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
    void reconnect()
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
async function reconnect() {
  const socket = useSocket()
  const isWanted = useJuser().JisLogin && !document.hidden && !socket.IsOpen
  if (isWanted && (await networkType()) !== 'none') socket.initWs()
}

export function followLife() {
  setInterval(() => void reconnect(), CONNECTION_CHECK_EVERY)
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
