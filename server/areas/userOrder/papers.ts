import { defineState } from '../../state'
import type { World } from '../../world'

const sheet = (title: string, lines: string[], mark: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 360 480" font-family="sans-serif">
<path fill="#e9edf1" d="M0 0h360v480H0z"/><path fill="#fff" d="M28 24h304v432H28z"/>
<text x="180" y="76" fill="#333" font-size="26" font-weight="600" text-anchor="middle">${title}</text>
<g fill="#555" font-size="15">${lines.map((line, n) => `<text x="52" y="${126 + n * 34}">${line}</text>`).join('')}</g>
<circle cx="258" cy="380" r="42" fill="none" stroke="#da2828" stroke-width="4"/>
<text x="258" y="386" fill="#da2828" font-size="18" text-anchor="middle">${mark}</text></svg>`

/** Sample photos of contracts and receipts. */
export const papers = defineState((world: World) => {
  const keep = (name: string, content: string) => {
    world.uploads.set(`order/${name}.svg`, { type: 'image/svg+xml', content })
    return `/uploads/order/${name}.svg`
  }
  const contract = ['甲方：杭州禾岸汽车', '乙方：购车客户', '车辆、价款见附表', '交付：门店提车', '签字：']
  return {
    contract: keep('contract', sheet('汽车销售合同', contract, '样例')),
    receipt: keep(
      'receipt',
      sheet('收款凭证', ['收款单位：禾岸汽车', '款项：购车款', '方式：银行转账', '经手人：'], '收讫'),
    ),
  }
})
