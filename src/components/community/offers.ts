import { shallowReactive } from 'vue'
import { brandsOnOffer, type BrandOnOffer } from '@/calls/resource'
import type { Source } from '@/model/source'
import { dataOf } from '@/runtime/answer'
import { usePaging, type Asked, type Rows } from '@/runtime/ui'

/** What a provider's store, or one of its people, has on offer, and the brands to which that can be narrowed. */
export function useOffers(ask: (at: Asked, brand?: BrandOnOffer) => Promise<Rows<Source>>) {
  const state = shallowReactive<{ brands: BrandOnOffer[]; brand?: BrandOnOffer }>({ brands: [] })
  const sources = usePaging((at) => ask(at, state.brand), { lazy: true })

  return Object.assign(state, {
    sources,
    async findBrands(shop: number, person?: number) {
      state.brands = dataOf(await brandsOnOffer(shop, person)) ?? []
    },
    narrow(brand: BrandOnOffer) {
      state.brand = brand
      void sources.restart()
    },
  })
}

export type Offers = ReturnType<typeof useOffers>
