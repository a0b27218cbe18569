import { showAlert } from '../ui/feedback'
import { askForContacts } from './contacts'
import { ability } from './shell'

/** 1 granted, 0 refused this time, -1 refused for good. */
export type Consent = 1 | 0 | -1

/** Answer of the phone to a permission request: names of permissions by outcome. */
export interface PermissionLists {
  granted?: string[]
  refused?: string[]
  refusedForGood?: string[]
}

/** The last list that isn't empty decides. */
export function answerOf({ granted, refused, refusedForGood }: PermissionLists): Consent {
  if (refusedForGood?.length) return -1
  if (refused?.length) return 0
  return granted?.length ? 1 : 0
}

const state = async (name: PermissionName) =>
  navigator.permissions
    ?.query({ name })
    .then((status) => status.state)
    .catch(() => undefined)

async function askNotices(): Promise<Consent> {
  if (!('Notification' in window)) return -1
  const answer =
    Notification.permission === 'default' ? await Notification.requestPermission() : Notification.permission
  return answer === 'granted' ? 1 : answer === 'denied' ? -1 : 0
}

async function askMicrophone(): Promise<Consent> {
  try {
    const sound = await navigator.mediaDevices.getUserMedia({ audio: true })
    for (const track of sound.getTracks()) track.stop()
    return 1
  } catch {
    return (await state('microphone')) === 'prompt' ? 0 : -1
  }
}

function askPosition(): Promise<Consent> {
  return new Promise((resolve) =>
    navigator.geolocation.getCurrentPosition(
      () => resolve(1),
      async ({ code, PERMISSION_DENIED }) =>
        resolve(code !== PERMISSION_DENIED ? 1 : (await state('geolocation')) === 'prompt' ? 0 : -1),
    ),
  )
}

/** A browser needs no other permissions: its file chooser opens camera and album by itself. */
const requests: Record<string, () => Promise<Consent>> = {
  push: askNotices,
  'android.permission.POST_NOTIFICATIONS': askNotices,
  'android.permission.READ_CONTACTS': askForContacts,
  'android.permission.RECORD_AUDIO': askMicrophone,
  'android.permission.ACCESS_FINE_LOCATION': askPosition,
}

const requestPermission = ability('requestPermission', async (name: string): Promise<PermissionLists> => {
  const answer = await (requests[name]?.() ?? 1)
  return {
    granted: answer === 1 ? [name] : [],
    refused: answer === 0 ? [name] : [],
    refusedForGood: answer === -1 ? [name] : [],
  }
})

const browserNames: Record<string, PermissionName> = {
  record: 'microphone',
  location: 'geolocation',
  push: 'notifications',
}

export const permission = {
  /** iOS: whether the user has granted it. Doesn't ask for it. */
  isGranted: ability('isPermissionGranted', async (name: string): Promise<boolean> => {
    const browserName = browserNames[name]
    return browserName === undefined || (await state(browserName)) === 'granted'
  }),
  /** Android: asks for one permission. */
  request: async (name: string): Promise<Consent> => answerOf(await requestPermission(name)),
  openSettings: ability('openAppSettings', (): void => {
    void showAlert('请点击浏览器地址栏左侧的图标，在网站设置中修改权限')
  }),
}
