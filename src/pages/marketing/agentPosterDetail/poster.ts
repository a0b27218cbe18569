import { partnerCode } from '@/calls/partner'
import { NO_CODE, posterQr } from '@/components/posters/code'
import { linesOf } from '@/components/posters/drawn-picture'
import { usePoster } from '@/components/posters/poster'
import { useJuser } from '@/store'
import { isIOS } from '@/utils/system'

/** A poster for recruiting partners, with the user's name and QR code. */
export function usePartnerPoster(picture: () => string) {
  const juser = useJuser()
  const code = posterQr(partnerCode)

  return usePoster(750, 1334, async () => {
    // The user may swipe to another poster while the code is loading.
    const ground = picture()
    const address = await code()
    if (!address) return NO_CODE
    const account = juser.JuserInfo
    const shop = account?.shop?.name ?? ''
    const [top, face, name, store] =
      linesOf(shop, 24, 380).length > 1 ? [1020, 1055, 1060, 1110] : [1044, 1080, 1085, 1135]
    return [
      { x: 0, y: 0, width: 750, height: 1334, picture: ground },
      { x: 0, y: top, width: 750, height: 320, fill: '#fff' },
      { x: 30, y: 1190, width: 480, height: 60, fill: '#F49393' },
      { x: 45, y: isIOS() ? 1199 : 1205, text: '长按识别二维码成为门店合伙人', size: 32, colour: '#fff', line: 38 },
      {
        x: 35,
        y: 1288,
        text: '月入过万不是梦，在家动动手指就能轻松创业，梦想从这里启航↑↑↑',
        size: 22,
        colour: '#999',
      },
      {
        x: 30,
        y: face,
        width: 80,
        height: 80,
        picture: account?.head_image ?? '',
        otherwise: '/static/default-head-square.png',
        round: true,
      },
      { x: 130, y: store, text: shop, size: 24, colour: '#708494', width: 380, line: 36, lines: 2 },
      { x: 550, y: 1080, width: 172, height: 172, picture: address },
      {
        x: 130,
        y: name,
        text: account?.name ?? '',
        size: 28,
        colour: '#333',
        width: 380,
        line: 42,
        lines: 1,
        bold: true,
      },
    ]
  })
}
