import { linesOf, type Shape } from '@/components/posters/drawn-picture'
import { config } from '@/config'
import type { AccountRecord } from '@/model/account'

/** A poster with a panel that shows the sender, their store and a QR code. */
export function posterOf(picture: string, { name = '', head_image = '', shop }: AccountRecord, code: string): Shape[] {
  const [store, addr] = [shop?.name ?? '', shop?.addr ?? '']
  // Names and addresses with two lines start higher.
  const top = linesOf(store, 24, 288).length > 1 ? 1060 : 1070
  const foot = linesOf(addr, 24, 330).length > 1 ? 1220 : 1245
  const small = { size: 24, line: 36, lines: 2 }
  return [
    { x: 0, y: 0, width: 750, height: 1334, fill: '#FEFEFE' },
    { x: 0, y: 0, width: 750, height: 1334, picture },
    { x: 30, y: 1020, width: 690, height: 284, picture: config.POSTER_PANEL },
    {
      x: 70,
      y: top,
      width: 80,
      height: 80,
      picture: head_image,
      otherwise: '/static/default-head-square.png',
      round: true,
    },
    { x: 170, y: top + 50, text: store, colour: '#708494', width: 288, ...small },
    { x: 70, y: foot, text: '地址：', size: 24, colour: '#999' },
    { x: 145, y: foot, text: addr, colour: '#999', width: 330, ...small },
    { x: 520, y: 1060, width: 172, height: 172, picture: code },
    { x: 560, y: 1250, text: '立即扫码', size: 24, colour: '#999' },
    { x: 170, y: top, text: name, size: 28, colour: '#333', width: 288, line: 42, lines: 1, bold: true },
  ]
}
