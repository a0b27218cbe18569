import { fail, ok, type Area } from '../../calls'
import { Fields } from '../../fields'
import { postsOf } from '../business/posts'
import { brandIndex, brands } from '../car/brands'
import { seriesAmong } from '../car/catalogue'
import { carFilter } from '../car/filter'
import { pictureOf } from '../car/looks'
import { modelOf } from '../car/models'
import { pageWithOwners } from '../shop/owners'
import { usedCarsOnSale } from '../usedcar/cars'
import { hotBrands, lowestOffer, sourcesOf, sourcesOnSale, withColours, type CarSource } from './sources'

export const calls: Area = (app, world) => {
  const onSale = () => sourcesOnSale(world)
  const page = (rows: CarSource[], query: Fields) => pageWithOwners(world, rows, query, withColours)

  app.get('resource/list', ({ query }) => {
    const isWanted = carFilter(query)
    const [special, person] = ['isPreferential', 'accountID'].map((key) => query.text(key))
    const area = query.number('big_area_id')
    const found = onSale().filter(
      (source) =>
        isWanted({ ...source, price: source.purchase_price }) &&
        (!special || `${source.is_preferential}` === special) &&
        (!area || source.resourceLocation.some(({ big_area_id }) => big_area_id === area)) &&
        (!person || `${source.sub_account_id}` === person),
    )
    // Requests without a limit expect all cars of a model.
    return page(found, query.has('limit') ? query : new Fields({ limit: found.length }))
  })

  app.get('resource/recommendList', ({ query }) =>
    page(
      onSale().filter(({ is_recommend }) => is_recommend === 1),
      query,
    ),
  )

  /** Offers of one store: here, `resourceID` is the store's id. */
  app.get('resource/getResourceList', ({ query }) => {
    const isWanted = carFilter(query)
    const shop = query.number('resourceID')
    const own = onSale().filter((source) => source.shop_id === shop && isWanted({ ...source, price: 0 }))
    return page(own, query)
  })

  /** Brands offered by a store or one of its employees, with the number of cars. */
  app.post('resource/brandList', ({ body }) => {
    const asked = body.record('search')
    const [store, person] = ['shop_id', 'subAccountID'].map((key) => asked.number(key))
    const found = onSale().filter(
      ({ shop_id, sub_account_id }) => shop_id === store && (!person || sub_account_id === person),
    )
    const rows = brands.map(({ id, name, logo_image }) => ({
      ...{ id, pinpai_id: id, brandName: name, brandImage: logo_image },
      total: found.filter(({ pinpai_id }) => pinpai_id === id).length,
    }))
    return ok(rows.filter(({ total }) => total > 0))
  })

  app.get('resource/statistic', ({ query }) => {
    const [from, to] = [query.number('startTime'), query.number('endTime', Infinity)]
    const all = sourcesOf(world)
    return ok({
      newly_added_total: all.filter(({ createtime }) => createtime >= from && createtime <= to).length,
      on_sale_total: onSale().length,
      total: all.length,
    })
  })

  app.get('resource/getBrandList', () => ok(brandIndex(onSale().map(({ pinpai_id }) => pinpai_id))))

  app.get('resource/getHotBrand', ({ query }) => {
    const hot = hotBrands(query.text('car_type') === '2' ? usedCarsOnSale(world) : onSale())
    return ok(
      hot.slice(0, 10).map(({ id, name, logo_image }) => ({ pinpai_id: id, brandName: name, brandImage: logo_image })),
    )
  })

  app.get('resource/seriesList', ({ query }) => ok(seriesAmong(onSale(), query.number('pinpai_id'))))

  /** The lowest offer for a model that a store wants to recommend. */
  app.get('resource/getRecommendResource', ({ query }) => {
    const model = modelOf(query.number('carxingID'))
    return model
      ? ok({
          fengmian_image: pictureOf(model, 'silver'),
          purchase_price: 0,
          overtime: 0,
          ...lowestOffer(world, model.id),
        })
      : fail('车型不存在')
  })

  /** A store's public profile. */
  app.get('resource/homepage', ({ query }) => {
    const store = world.store(query.number('id'))
    if (!store) return fail('门店不存在')
    const sources = onSale().filter(({ shop_id }) => shop_id === store.id)
    const posts = postsOf(world).filter(({ shop_id }) => shop_id === store.id)
    const [latest] = posts
    return ok({
      id: store.id,
      name: store.name,
      shop_head_image: store.shop_head_image,
      main_business: store.main_business,
      shopstar: store.shopstar,
      comments_people_count: store.comments_people_count,
      authentication_type: store.authentication_type,
      guarantee_order_count: store.guarantee_order_count,
      createtime: store.createtime,
      business_count: posts.length,
      latest_business: latest && { id: latest.id, content: latest.content, updatetime: latest.createtime },
      resource_count: sources.length,
      latest_resource: sources.slice(0, 3).map((source) => ({ ...source, ...withColours(source) })),
    })
  })
}
