import { showModal } from '../ui/feedback'
import { openLocationSettings } from './location'
import { permission } from './permission'
import { ability } from './shell'

interface Refusal {
  title: string
  content: string
  /** By default, opens the app's own page in the phone's settings. */
  openSettings?: () => void
}

const usual = (name: string) => `当前${name}访问权限，建议前往系统设置，允许应用访问${name}功能`

const refusals = {
  album: { title: '无法访问相册', content: usual('相册') },
  microphone: { title: '无法访问麦克风', content: usual('麦克风') },
  contacts: { title: '无法访问通讯录信息', content: usual('通讯录') },
  calendar: { title: '无法访问日历', content: usual('日历') },
  /** `getLocation` was refused. */
  position: { title: '无法访问位置信息', content: usual('位置'), openSettings: openLocationSettings },
  /** The permission was denied. */
  location: { title: '无法获取定位权限', content: '当前定位权限，建议前往系统设置，允许应用访问定位功能' },
} satisfies Record<string, Refusal>

/**
 * Explains why something was refused, and offers to open the settings that allow it.
 *
 * @example
 * explainRefusal('album')
 */
export async function explainRefusal(what: keyof typeof refusals | Refusal) {
  const {
    title,
    content,
    openSettings = permission.openSettings,
  }: Refusal = typeof what === 'string' ? refusals[what] : what
  if ((await showModal({ title, content, confirmText: '前往系统设置' })) === 'confirm') openSettings()
}

const browserNames: Partial<Record<keyof typeof refusals, PermissionName>> = {
  microphone: 'microphone',
  location: 'geolocation',
  position: 'geolocation',
}

/** Returns the state of a permission without asking for it. */
export const permissionState = ability(
  'permissionState',
  async (what: keyof typeof refusals): Promise<PermissionState> => {
    const name = browserNames[what]
    const status = name && (await navigator.permissions?.query({ name }).catch(() => undefined))
    return status?.state ?? 'granted'
  },
)

/**
 * For permissions that the phone itself asks for at their first use. Only if the user has denied it, returns false
 * and offers to open the settings.
 */
export async function mayUse(what: keyof typeof refusals): Promise<boolean> {
  if ((await permissionState(what)) !== 'denied') return true
  void explainRefusal(what)
  return false
}

/** Whether a picker or recorder has failed for lack of permission, not because the user has cancelled. */
export const isRefusal = (failure: unknown) =>
  typeof failure === 'object' && failure !== null && 'errMsg' in failure && /permission/i.test(String(failure.errMsg))
