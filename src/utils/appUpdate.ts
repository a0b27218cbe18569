import { config } from '@/config'
import type { SystemSettings } from '@/model/settings'
import { apps, downloadFile, systemInfo } from '@/runtime/device'
import { showModal } from '@/runtime/ui'
import { session } from './session'
import { showTips } from './system'

type Version = SystemSettings['app_version']

const parts = (version: string) => version.split('.').map(Number)

/** "2.10.0" is newer than "2.9.1". */
function isNewer(version: string, than: string): boolean {
  const [ours, theirs] = [parts(version), parts(than)]
  for (let i = 0; i < Math.max(ours.length, theirs.length); i++) {
    const difference = (ours[i] || 0) - (theirs[i] || 0)
    if (difference) return difference > 0
  }
  return false
}

let offered = ''

/**
 * Loads the given version. Without one, offers the version announced in the settings: once per start, not at every
 * return to the app.
 */
export async function checkAppUpdate(wanted?: Partial<Version>) {
  if (wanted) return fetchVersion(wanted)
  const announced = session.settings().app_version
  if (!announced?.to_update || announced.version === offered || !isNewer(announced.version, config.APP_VERSION)) return
  offered = announced.version
  const answer = await showModal({
    title: `发现新版本 ${announced.version}`,
    content: announced.content,
    cancelText: '以后再说',
    confirmText: '立即更新',
    isAppWide: true,
  })
  if (answer === 'confirm') await fetchVersion(announced)
}

const isPackage = (address: string) => systemInfo().platform === 'android' && /\.apk([?#]|$)/i.test(address)
let fetching = false

/** Loads a package in the background and starts the phone's installer. The page of an app store is only opened. */
async function fetchVersion({ downloadUrl }: Partial<Version>) {
  if (!downloadUrl) return
  if (!isPackage(downloadUrl)) return apps.open(downloadUrl).catch(() => {})
  showTips('正在下载新版本，完成后即可安装')
  if (fetching) return
  fetching = true
  const file = await downloadFile({ url: downloadUrl }).catch(() => undefined)
  fetching = false
  if (file?.statusCode !== 200) return showTips('新版本下载失败，请稍后再试')
  await apps.install(file.tempFilePath).catch(() => {})
}
