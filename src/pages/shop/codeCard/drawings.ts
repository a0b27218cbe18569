import { cutAfter, linesOf, widthOf, type Shape } from '@/components/posters/drawn-picture'
import type { AccountRecord } from '@/model/account'

const WHITE = '#ffffff'
const sign = (name: string) => `/static/common/share-card-${name}.png`

/** Text that doesn't fit is cut off. */
const line = (text = '', x: number, y: number, size: number, width: number, lines = 1): Shape => ({
  text,
  x,
  y,
  size,
  colour: WHITE,
  width,
  line: size === 32 ? 44 : size * 1.4,
  lines,
})

/** The card as a picture, 618 × 778. */
export const cardPicture = (of: AccountRecord, code: string): Shape[] => [
  { x: 0, y: 0, width: 618, height: 416, picture: '/static/common/code-share-bg.png' },
  {
    x: 40,
    y: 56,
    width: 80,
    height: 80,
    picture: of.head_image ?? '',
    otherwise: '/static/default-head-square.png',
    round: true,
  },
  line(of.name, 136, 56, 32, 288),
  line(of.position?.name, 136, 104, 24, 288),
  { x: 40, y: 204, width: 19, height: 19, picture: sign('phone') },
  line(of.phone, 70, 196, 24, 508),
  { x: 40, y: 248, width: 18, height: 20, picture: sign('company') },
  line(of.shop?.name, 70, 240, 24, 508),
  { x: 40, y: 292, width: 17, height: 23, picture: sign('local') },
  line(of.shop?.addr, 70, 284, 24, 508, 3),
  { x: 0, y: 416, width: 618, height: 362, fill: WHITE },
  { x: 214, y: 468, width: 192, height: 192, picture: code },
  { text: '微信扫码查看更多', x: 214, y: 684, size: 24, colour: '#999999' },
]

/** Cover of the card when it is shared in a chat, 590 × 480. */
export function chatPicture(of: AccountRecord): Shape[] {
  const [name = ''] = cutAfter(1, linesOf(of.name ?? '', 32, 148))
  return [
    { x: 0, y: 0, width: 590, height: 480, picture: '/static/common/share-card-vxmini-bg.png' },
    line(of.shop?.name, 62, 74, 20, 466),
    line(name, 62, 130, 32, 148),
    line(of.position?.name, widthOf(name, 32) + 72, 136, 24, 280),
    { x: 62, y: 206, width: 19, height: 19, picture: sign('phone') },
    line(of.phone, 92, 202, 20, 436),
    { x: 62, y: 250, width: 17, height: 23, picture: sign('local') },
    line(of.shop?.addr, 92, 246, 20, 436, 2),
  ]
}
