import { modelRow } from '../../server/areas/car/catalogue'
import { modelAt } from '../../server/areas/car/models'
import { sourcesOnSale } from '../../server/areas/resource/sources'
import { wantedCarsOf } from '../../server/areas/xunche/wantedCars'
import type { Addresses } from '../helpers/addresses'

const model = modelAt(0)
const { brand, series } = model

export const addresses: Addresses = (world) => ({
  '/pages/client/search/source/source': { keyword: series.name },
  '/pages/client/search/usedcar/usedcar': { keyword: series.name },
  '/pages/client/recommended-resources/recommended-resources': { id: wantedCarsOf(world)[0]?.id },
  '/pages/client/recommended-findcar/recommended-findcar': { id: sourcesOnSale(world)[0]?.id },
  '/pages/common/carxing-list/carxing-list': { modelId: series.id, modelName: series.name },
  '/pages/shop/carxiFilter/carxiFilter': { pinpaiID: brand.id, pinpaiName: brand.name },
  '/pages/shop/carxingFilter/carxingFilter': { carxiID: series.id, carxiName: series.name },
  '/pages/shop/resourceFilterResult/resourceFilterResult': {
    carxing: { ...modelRow(model), resource_count: 1 },
    carxiName: series.name,
  },
})
