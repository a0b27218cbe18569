import { config } from '@/config'
import { share, type Share } from '@/runtime/device'
import { smallPicture } from '@/forms/smallPicture'

export interface ShareCard extends Omit<Share, 'miniProgram'> {
  /** The page that a mini-program card opens. */
  path?: string
  /** False sends the picture in its full size. */
  compress?: boolean
}

const MINI_PROGRAM_CARD = 5

/** The picture store gives a card its small picture. A drawn poster is a file on this phone, with no such address. */
const small = (address: string) => (/^https?:/i.test(address) ? smallPicture(address) : address)

const miniProgram = (path?: string) => ({
  id: config.XIAO_CHENG_XU_ID,
  type: config.XIAO_CHENG_XU_SHARE_TYPE,
  path,
  webUrl: config.API_SERVER,
})

export function sendShare({
  provider = 'weixin',
  scene = 'WXSceneSession',
  type = 0,
  compress = true,
  imageUrl,
  path,
  ...card
}: ShareCard) {
  return share({
    ...card,
    provider,
    scene,
    type,
    imageUrl: imageUrl && compress ? small(imageUrl) : imageUrl,
    miniProgram: type === MINI_PROGRAM_CARD ? miniProgram(path) : undefined,
  })
}
