import { ability } from './shell'
import { simulateCall, type Done } from './simulation'

export interface MiniProgram {
  id: string
  /** 0 released, 1 test, 2 preview. */
  type?: number
  path?: string
  webUrl?: string
}

export interface Share {
  provider?: string
  scene?: 'WXSceneSession' | 'WXSceneTimeline' | (string & {})
  /** 0 link card, 2 picture, 4 video, 5 mini-program card. */
  type?: number
  href?: string
  title?: string
  summary?: string
  imageUrl?: string
  mediaUrl?: string
  miniProgram?: MiniProgram
}

const kinds: Record<number, string> = { 0: '链接', 1: '文字', 2: '图片', 4: '视频', 5: '小程序卡片' }

export const share = ability(
  'share',
  ({ scene, type = 0, href, title, summary, imageUrl, mediaUrl, miniProgram }: Share): Promise<Done> =>
    simulateCall(
      {
        title: scene === 'WXSceneTimeline' ? '分享到朋友圈' : '分享给微信好友',
        picture: imageUrl,
        details: {
          类型: kinds[type],
          标题: title,
          摘要: summary,
          链接: href,
          视频: mediaUrl,
          小程序页面: miniProgram?.path,
        },
      },
      'share',
    ),
)

export const launchMiniProgram = ability('launchMiniProgram', ({ id, path }: MiniProgram): Promise<Done> =>
  simulateCall({ title: '打开微信小程序', details: { 小程序: id, 页面: path } }, 'launchMiniProgram'),
)

const openCustomerServiceChat = ability(
  'openCustomerServiceChat',
  ({ corpid, url }: { corpid: string; url: string }): Promise<Done> =>
    simulateCall({ title: '打开微信客服', details: { 企业: corpid, 链接: url } }, 'openCustomerServiceChat'),
)

export interface ShareService {
  id: string
  openCustomerServiceChat: typeof openCustomerServiceChat
  launchMiniProgram: typeof launchMiniProgram
}

const installedServices = ability('shareServices', async (): Promise<string[]> => ['weixin'])

/** WeChat first; empty on a phone without it. */
export const shareServices = async (): Promise<ShareService[]> =>
  (await installedServices()).map((id) => ({ id, openCustomerServiceChat, launchMiniProgram }))
