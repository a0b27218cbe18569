import { shallowReactive } from 'vue'
import { brandsOnOffer, type BrandOnOffer } from '@/calls/resource'
import type { Source } from '@/model/source'
import { usePaging, useRecord, type PageQuery, type Rows } from '@/runtime/ui'

/** Cars on offer by a provider's store or employee, with a filter by brand. */
export function useOffers(ask: (at: PageQuery, brand?: BrandOnOffer) => Promise<Rows<Source>>) {
  const state = shallowReactive<{ brand?: BrandOnOffer }>({})
  const sources = usePaging((at) => ask(at, state.brand), { lazy: true })
  let brandQuery: Parameters<typeof brandsOnOffer> = [0]
  const brands = useRecord(() => brandsOnOffer(...brandQuery), { lazy: true })

  return Object.assign(state, {
    sources,
    brands,
    loadBrands(...of: typeof brandQuery) {
      brandQuery = of
      void brands.reload()
    },
    filterByBrand(brand: BrandOnOffer) {
      state.brand = brand
      void sources.restart()
    },
  })
}

export type Offers = ReturnType<typeof useOffers>
