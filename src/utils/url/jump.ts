import { storage } from '@/runtime/device'
import { goBack, pushPage, relaunch, replacePage, switchTab } from '@/runtime/pages'
import { ignoreUnhandled } from '@/utils/promise'
import { queryString } from './codec'

export interface JumpOptions {
  /** The route without its query; or an outside address when `isCurrentProject` is false. */
  url?: string
  data?: object
  /** The record of the tapped row, which the page shows until it has loaded its own. */
  preview?: object
  jumpType?: 'navigateTo' | 'redirectTo' | 'reLaunch' | 'switchTab' | 'navigateBack'
  animationType?: string
  animationDuration?: number
  /** Passes the sign-in token as `token`. */
  isToken?: boolean
  /** False shows the address in the app's web page. */
  isCurrentProject?: boolean
  /** How many pages to go back. */
  delta?: number
  /** The web page gets a share button. */
  share?: boolean
}

/** Opens a page or a web address. Await it to know whether it opened. */
export const jumpToPage = (options: JumpOptions): Promise<void> => ignoreUnhandled(open(options).then(() => {}))

async function open({ url = '', jumpType = 'navigateTo', isCurrentProject = true, ...options }: JumpOptions) {
  const data = { ...options.data, ...(options.isToken && { token: storage.text('Jtoken') }) }
  const { animationType, animationDuration, preview } = options
  const push = (target: string) => pushPage(target, { animationType, animationDuration, preview })

  if (!isCurrentProject) {
    const page = options.share ? 'webviewShare' : 'webview'
    const target = `/pages/common/${page}/${page}?${queryString({ weburl: url, ...data })}`
    return jumpType === 'reLaunch' ? relaunch(target) : push(target)
  }
  const target = `${url}?${queryString(data)}`
  switch (jumpType) {
    case 'navigateTo':
      return push(target)
    case 'redirectTo':
      return replacePage(target)
    case 'reLaunch':
      return relaunch(target)
    case 'switchTab':
      return switchTab(target)
    case 'navigateBack':
      goBack(options.delta)
      // Never ends, as the page that has called it is closed.
      return new Promise(() => {})
  }
}
