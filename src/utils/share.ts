import { config } from '@/config'
import { share, type Share } from '@/runtime/device'
import { topPage } from '@/runtime/pages'
import { smallPicture } from '@/utils/smallPicture'

export interface ShareCard extends Omit<Share, 'miniProgram'> {
  /** The page that a mini-program card opens. */
  path?: string
  compress?: boolean
}

const MINI_PROGRAM_CARD = 5

/** Returns the URL of a thumbnail. Posters are drawn on the phone, and their local files have none. */
const small = (address: string) => (/^https?:/i.test(address) ? smallPicture(address) : address)

const miniProgram = (path?: string) => ({
  id: config.XIAO_CHENG_XU_ID,
  type: config.XIAO_CHENG_XU_SHARE_TYPE,
  path,
  webUrl: config.API_SERVER,
})

const RETURN_TIMEOUT = 1000

/**
 * WeChat may never report the result. The share is then taken for failed shortly after the user has returned to the
 * app.
 */
function failAfterReturn<Of>(sharing: Promise<Of>): Promise<Of> {
  return new Promise((resolve, reject) => {
    const stop = topPage()?.onShow(() => setTimeout(reject, RETURN_TIMEOUT, { errMsg: 'share:fail' }))
    void sharing.then(resolve, reject).finally(stop)
  })
}

export function sendShare({
  provider = 'weixin',
  scene = 'WXSceneSession',
  type = 0,
  compress = true,
  imageUrl,
  path,
  ...card
}: ShareCard) {
  return failAfterReturn(
    share({
      ...card,
      provider,
      scene,
      type,
      imageUrl: imageUrl && compress ? small(imageUrl) : imageUrl,
      miniProgram: type === MINI_PROGRAM_CARD ? miniProgram(path) : undefined,
    }),
  )
}
