import { campaignCode } from '@/calls/platformActivity'
import { NO_CODE, posterQr } from '@/components/posters/code'
import { usePoster } from '@/components/posters/poster'
import { useJuser } from '@/store'

/** The campaign's poster with the store's name and a code to scan. */
export function useCampaignPoster(activity_id: string | undefined, picture: string) {
  const juser = useJuser()
  const code = posterQr(() => campaignCode(activity_id))

  return usePoster(750, 1334, async () => {
    const address = await code()
    if (!address) return NO_CODE
    const account = juser.JuserInfo
    return [
      { x: 0, y: 0, width: 750, height: 1334, picture },
      { x: 0, y: 1092, width: 750, height: 242, fill: '#ffffff' },
      {
        x: 30,
        y: 1132,
        width: 80,
        height: 80,
        picture: account?.head_image ?? '',
        otherwise: '/static/default-head-square.png',
        round: true,
      },
      {
        x: 130,
        y: 1180,
        text: account?.shop?.name ?? '',
        size: 24,
        colour: '#708494',
        width: 410,
        line: 32,
        lines: 2,
      },
      { x: 548, y: 1132, width: 172, height: 172, picture: address },
      { x: 30, y: 1244, width: 392, height: 60, fill: '#fdeeee' },
      { x: 50, y: 1254, text: '长按识别二维码参与活动', size: 32, colour: '#ED5757', line: 34 },
      { x: 130, y: 1128, text: account?.name ?? '', size: 32, colour: '#333', width: 410, line: 42, lines: 1 },
    ]
  })
}
