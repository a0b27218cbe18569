import { storage } from '@/runtime/device'
import { goBack, pushPage, relaunch, replacePage, switchTab } from '@/runtime/pages'
import { ignoreUnhandled } from '@/utils/promise'
import { queryString } from './codec'

/** The query of each page, by address. Written by scripts/components.mjs. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface PageQueries {}

export type PageAddress = keyof PageQueries

/** A query as a link passes it: numbers and booleans arrive as text. */
type Data<Query> = { [Key in keyof Query]: Query[Key] | number | boolean | undefined }

export type PageData<Url extends PageAddress> = { [Page in Url]: Data<PageQueries[Page]> }[Url]

/** Address and data of a page. A `string`, such as a web address, is only known at run time and not checked. */
type Target<Url extends string> = string extends Url
  ? { url?: string; data?: object }
  : [Url] extends [PageAddress]
    ? object extends PageQueries[Url]
      ? { url: Url; data?: PageData<Url> }
      : { url: Url; data: PageData<Url> }
    : { url: PageAddress }

/** Any page with its data. */
export type PageLink = { [Url in PageAddress]: Target<Url> }[PageAddress]

/** Address of a page in its usual folder: `pagePath('shop', 'selectJob')` is /pages/shop/selectJob/selectJob. */
export const pagePath = <Area extends string, Name extends string>(area: Area, name: Name) =>
  `/pages/${area}/${name}/${name}` as Name extends unknown ? `/pages/${Area}/${Name}/${Name}` : never

interface JumpOptions {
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
export const jumpToPage = <Url extends string>(options: JumpOptions & Target<Url>): Promise<void> =>
  ignoreUnhandled(open(options).then(() => {}))

async function open(options: JumpOptions & Target<string>) {
  const { url = '', jumpType = 'navigateTo', isCurrentProject = true } = options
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
