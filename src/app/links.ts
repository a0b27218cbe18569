import { config } from '@/config'
import { deepLinks, launch, storage } from '@/runtime/device'
import { pushPage, relaunch } from '@/runtime/pages'
import { useJuser } from '@/store'
import { isRecord } from '@/utils/record'
import { queryString } from '@/utils/url/codec'

export interface deepLinkParams {
  type?: string
  id?: string
  shopID?: string
  subType?: string
}

const orderPages: Record<string, (id: string) => string> = {
  findcarFollow: (id) => `/pages/client/myXuncheDetail/myXuncheDetail?${queryString({ id })}`,
  transaction: (id) => `/pages/client/sellDanbaobusiness/sellDanbaobusiness?${queryString({ orderID: id })}`,
  goldCoin: () => '/pages/mine/coinRecord/coinRecord',
  onlineChat: () => `/pages/marketing/newMessage/newMessage?${queryString({ type: 'chat', title: '在线咨询' })}`,
}

const pages: Record<string, (link: { id: string; subType: string }) => string | undefined> = {
  newcardetail: ({ id }) => `/pages/client/youshiDetail/youshiDetail?${queryString({ id })}`,
  usedcardetail: ({ id }) => `/pages/usedcar/usedcarDetail/usedcarDetail?${queryString({ id })}`,
  order: ({ id, subType }) => (Object.hasOwn(orderPages, subType) ? orderPages[subType]?.(id) : undefined),
}

/** Opens a link. Only invitations to join a store work without a signed-in account. */
export async function openLink({ type = '', id = '', shopID = '', subType = '' }: deepLinkParams) {
  if (type === 'subAccountRegister') {
    storage.set('bindShopID', shopID)
    await relaunch(`/pages/shop/subAccountRegister/subAccountRegister?${queryString({ id: shopID })}`)
    return
  }
  if (!useJuser().JisLogin) return
  if (type === 'shop') await relaunch('/pages/main/message/message')
  const page = Object.hasOwn(pages, type) ? pages[type]?.({ id, subType }) : undefined
  if (page) await pushPage(page)
}

/** Parses the query of a link. Values end at the next "=" or ":" and aren't decoded. */
export function getUrlParams(text: string): deepLinkParams {
  const pairs = (text.split('?')[1] ?? '').split('&').map((piece) => piece.split(/[=:]/))
  return Object.fromEntries(pairs.map(([key = '', value = '']) => [key, value]))
}

/** Opens a link of the app's own scheme once. Arguments for the deep-link service or a shortcut are left alone. */
export function deepLinkListen() {
  setTimeout(() => {
    const text = launch.arguments()
    if (text.includes('xinstall') || text.includes(config.DEEP_LINK_SCHEME)) return
    if (!text) return launch.setArguments('')
    if (!text.includes('?')) return
    void openLink(getUrlParams(text))
    launch.setArguments('')
  }, 10)
}

export function addWakeUpEventListener() {
  const text = launch.arguments()
  if (text.includes(config.APP_SCHEME) || text.includes(config.DEEP_LINK_MARK)) return
  deepLinks.init()
  deepLinks.onWakeUp(({ data }) => {
    const link = data?.uo
    if (isRecord(link)) setTimeout(() => xinstallJumpToPage(link), 2000)
  })
}

export function xinstallJumpToPage(link: Record<string, unknown>) {
  const text = (key: keyof deepLinkParams) =>
    link[key] === undefined || link[key] === null ? undefined : String(link[key])
  void openLink({ type: text('type'), id: text('id'), shopID: text('shopID'), subType: text('subType') })
}
