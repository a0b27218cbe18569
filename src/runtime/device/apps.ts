import { mustSucceed, type Done } from './outside'
import { ability } from './shell'
import { launchMiniProgram } from './share'

export interface OtherApp {
  /** On Android. */
  packageName?: string
  /** On iOS, such as "weixin://". */
  scheme?: string
}

export const apps = {
  /** A browser can't look; the sheet that `open` shows lets the person say that the app is missing. */
  isInstalled: ability('isAppInstalled', (_app: OtherApp): boolean => true),
  /** Opens another app or a web address; rejects when the phone has nothing that opens it. */
  open: ability('openAddress', async (address: string): Promise<void> => {
    if (/^https?:/i.test(address)) return void window.open(address, '_blank', 'noopener')
    await mustSucceed(
      { title: '打开其他应用', details: { 地址: address }, outcomes: { success: '已打开', failure: '未安装' } },
      'openAddress',
    )
  }),
  /** Installs a downloaded version of this app. */
  install: ability('installApp', (path: string): Promise<Done> =>
    mustSucceed({ title: '安装新版本', details: { 安装包: path } }, 'installApp'),
  ),
  launchMiniProgram,
}

export const makePhoneCall = ability('makePhoneCall', (number: string): void => {
  location.href = `tel:${number.replace(/[^\d+*#,]/g, '')}`
})
