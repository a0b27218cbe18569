import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world, origin) => ({
  '/pages/common/webview/webview': { weburl: `${origin}/uploads/documents/rules.html` },
  '/pages/common/webviewShare/webviewShare': { weburl: `${origin}/uploads/documents/rules.html`, title: '活动规则' },
  '/pages/common/parse/parse': { weburl: `${origin}/uploads/documents/rules.html`, title: '活动规则' },
  '/pages/common/complaint/complaint': { type: 'car_resource', id: world.known('13800000036').shop_id },
})
