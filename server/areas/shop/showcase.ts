import { ok, paged, type Area } from '../../calls'
import { hotBrands, sourcesOnSale } from '../resource/sources'

/** Content of a store's page for customers. */
export const calls: Area = (app, world) => {
  const onSale = (shop: number) => sourcesOnSale(world).filter(({ shop_id }) => shop_id === shop)

  app.get('shop/hotBrand', () =>
    ok(
      hotBrands(sourcesOnSale(world))
        .slice(0, 8)
        .map(({ name, logo_image }) => ({ name, logo_image })),
    ),
  )

  app.get('shop/newCarRecommend', ({ account, query }) => {
    const { data, total } = paged(onSale(account.shop_id), query)
    const rows = data.map(({ id, carxing, carxing_price, discount, purchase_price }) => ({
      ...{ id, ...carxing, price: carxing_price },
      price_info: { differ: discount, calc: { luodi: purchase_price } },
    }))
    return ok({ data: rows, total })
  })

  app.get('shop/carousel', ({ query }) => ok(world.adverts[query.text('name')] ?? []))
}
