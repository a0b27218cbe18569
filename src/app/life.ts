import { nextTick } from 'vue'
import { shortcuts } from '@/config/shortcuts'
import { launch, setAppBadge, storage, systemInfo } from '@/runtime/device'
import { addressedPage, appShown, currentRoute, onMiddleButton, pushPage, relaunch, showOverlay } from '@/runtime/pages'
import { hideLoading } from '@/runtime/ui'
import { useJuser, useMessage, useSystem, useUser } from '@/store'
import { checkAppUpdate } from '@/utils/appUpdate'
import { isRecord } from '@/utils/record'
import { firstTap } from '@/utils/submit'
import { uploadWaitingLog } from '@/utils/writeTxt'
import { addWakeUpEventListener, deepLinkListen } from './links'
import { uniPush } from './notices'
import { mayComeBack } from './roots'

/** Guide, sign-in or the app itself. A page that a reload has brought back stays if this account may see it. */
export async function checkIsLogin(entry: string) {
  const addressed = addressedPage()
  const { JisLogin } = useJuser()
  const first = JisLogin ? entry : '/pages/main/JLogin/JLogin'
  if (!storage.get('launchFlag')) await relaunch('/pages/main/guide/guide')
  else await relaunch(addressed && mayComeBack(addressed, JisLogin) ? addressed : first).catch(() => relaunch(first))
  launch.closeSplash()
}

export async function onLaunch(entry: string) {
  const decided = checkIsLogin(entry)
  useSystem().updateClientIMEI()
  onMiddleButton(firstTap(() => showOverlay('minButtonMessage'), 3000))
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
  try {
    const given: unknown = JSON.parse(text)
    return isRecord(given) ? given.type : undefined
  } catch {
    return undefined
  }
}

export function followLife() {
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
