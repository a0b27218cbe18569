import { showToast } from '../ui/feedback'
import { launchMiniProgram } from './share'
import { ability } from './shell'
import { simulate, simulateCall, type Done } from './simulation'

export interface OtherApp {
  /** On Android. */
  packageName?: string
  /** On iOS, such as "weixin://". */
  scheme?: string
}

/** Opens an address such as `tel:` in its app. Phones only: a computer would ask what to do with it. */
export function openInApp(address: string) {
  if (/Android|iPhone|iPad/.test(navigator.userAgent)) location.href = address
}

/**
 * Addresses can come from other users. These schemes could run code in this app, read the phone's files or start
 * components of apps.
 */
const forbidden = ['javascript:', 'data:', 'blob:', 'vbscript:', 'file:', 'filesystem:', 'content:', 'intent:']

function isHarmless(address: string): boolean {
  try {
    return !forbidden.includes(new URL(address).protocol)
  } catch {
    return false
  }
}

const openAddress = ability('openAddress', async (address: string): Promise<void> => {
  if (/^https?:$/.test(new URL(address).protocol)) return void window.open(address, '_blank', 'noopener')
  const outcomes = { failure: '未安装', success: '打开' }
  await simulateCall({ title: '打开其他应用', details: { 地址: address }, outcomes }, 'openAddress')
  openInApp(address)
})

const launchApp = ability('launchApp', async ({ packageName, scheme }: OtherApp): Promise<void> => {
  const outcomes = { failure: '未安装', success: '打开' }
  await simulateCall({ title: '打开其他应用', details: { 应用: packageName || scheme }, outcomes }, 'launchApp')
})

export const apps = {
  /** A browser can't check this. In the sheet that `open` shows, the user can choose that the app is missing. */
  isInstalled: ability('isAppInstalled', (_app: OtherApp): boolean => true),
  /** Opens another app or a web address. Rejects if the phone has no app for it. */
  async open(address: string): Promise<void> {
    if (!isHarmless(address)) throw { errMsg: 'openAddress:fail' }
    await openAddress(address)
  },
  /** Starts another app without an address. Rejects if it isn't installed. */
  async launch({ packageName = '', scheme = '' }: OtherApp): Promise<void> {
    await launchApp({
      packageName: /^[\w.]+$/.test(packageName) ? packageName : undefined,
      scheme: isHarmless(scheme) ? scheme : undefined,
    })
  },
  install: ability('installApp', (path: string): Promise<Done> =>
    simulateCall({ title: '安装新版本', details: { 安装包: path } }, 'installApp'),
  ),
  launchMiniProgram,
}

const dial = ability('makePhoneCall', async (number: string): Promise<void> => {
  const outcomes = { cancel: '取消', success: '拨打' }
  const outcome = await simulate({ title: '拨打电话', details: { 号码: number }, outcomes })
  if (outcome === 'success') openInApp(`tel:${number}`)
})

/**
 * Refuses numbers with * or #. They are commands to the network, such as call forwarding, or partly hidden numbers.
 */
export async function makePhoneCall(number: string): Promise<void> {
  if (/[*#]/.test(number)) return showToast({ title: '这个号码无法拨打' })
  if (!/\d/.test(number)) return showToast({ title: '暂无电话' })
  await dial(number.replace(/[^\d+,-]/g, ''))
}
