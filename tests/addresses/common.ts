import { modelAt } from '../../server/areas/car/models'
import { phoneOf } from '../../server/people'
import type { Addresses } from '../helpers/addresses'

const { id, brand, series } = modelAt(0)

const car = { pinpai_id: brand.id, pinpai_name: brand.name, chexi_name: series.name }

export const addresses: Addresses = (world, origin) => ({
  '/pages/common/pinpaiScreen/pinpaiScreen': { type: 'newcar' },
  '/pages/common/select-car-model/select-car-model': { carId: brand.id, pinpaiName: brand.name },
  '/pages/common/select-car-model-new/select-car-model-new': { id: brand.id },
  '/pages/common/select-car-type/select-car-type': { ...car, modelId: series.id, carxiName: series.fullname },
  '/pages/common/inputModel/inputModel': { ...car, chexi_id: series.id },
  '/pages/common/select-car-exterior/select-car-exterior': { carxing_id: id },
  '/pages/common/select-car-interiors-style/select-car-interiors-style': { carxing_id: id, source: 'can_input' },
  '/pages/common/selectSalesArea/selectSalesArea': { page: 'usedcarList' },
  '/pages/common/computer/computer': { carxing_id: id },
  '/pages/public/carxi/carxi': { pinpai_id: brand.id, pinpai_name: brand.name },
  '/pages/public/carxing/carxing': { carxi_id: series.id, carxi_name: series.fullname },
  '/pages/common/webview/webview': { weburl: `${origin}/uploads/documents/rules.html` },
  '/pages/common/webviewShare/webviewShare': { weburl: `${origin}/uploads/documents/rules.html`, title: '活动规则' },
  '/pages/common/parse/parse': { weburl: `${origin}/uploads/documents/rules.html`, title: '活动规则' },
  '/pages/common/complaint/complaint': { type: 'car_resource', id: world.requireAccount(phoneOf.provider).shop_id },
})
