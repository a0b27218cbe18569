import { fail, ok, paged, type Area } from '../../calls'
import type { Fields } from '../../fields'
import { countBy, hotBrands, sourcesOnSale } from '../resource/sources'
import { brandIndex, OTHER } from './brands'
import { interiors, paints, pictureOf } from './looks'
import { isSoldNew, modelOf, models, series, type Model, type Series } from './models'
import { displacementOf, parametersOf, seatsOf } from './parameters'

const seriesRow = ({ id, name, fullname }: Series) => ({ id, name, fullname })

/** Series of a brand that occur among the cars, with their counts. */
export function seriesAmong(cars: { chexi_id: number }[], brandID: number) {
  const counts = countBy(cars, 'chexi_id')
  const found = series.filter(({ id, brand }) => brand.id === brandID && counts.has(id))
  return found.map((one) => ({ ...seriesRow(one), shop_resource_count: counts.get(one.id) ?? 0 }))
}

export const modelRow = (model: Model) => ({
  id: model.id,
  name: model.name,
  full_name: model.fullname,
  year: model.year,
  price: model.price,
  pinpai_id: model.brand.id,
  pinpaiName: model.brand.name,
  pinpaiLogo: model.brand.logo_image,
  chexi_id: model.chexi_id,
  fengmian_image: pictureOf(model, 'silver'),
})

export const otherSeries = { id: OTHER * 10, name: '其他车系', fullname: '其他车系' }
/** Id 0 means that the model isn't in the catalogue. */
export const otherModel = {
  id: 0,
  name: '自定义车型',
  full_name: '自定义车型',
  year: '',
  price: 0,
  pinpai_id: 0,
  chexi_id: 0,
}

const named = (names: readonly string[], from: number) => names.map((name, i) => ({ id: from + i, name }))
export const exteriors = named(
  paints.map(([name]) => name),
  11,
)
export const insides = named(interiors, 31)

export const calls: Area = (app, world) => {
  const offers = (key: 'chexi_id' | 'carxing_id') => countBy(sourcesOnSale(world), key)

  app.get('car/pinpaiList', () => ok(brandIndex()))

  app.get('car/hotBrandList', ({ query }) => {
    const rows = hotBrands(sourcesOnSale(world)).map((brand) => ({ brand_id: brand.id, brand }))
    return ok(paged(rows, query))
  })

  const isWanted = (query: Fields) => {
    const keyword = query.text('keyword').trim()
    if (keyword) return ({ fullname }: Series) => fullname.replace(' ', '').includes(keyword.replace(' ', ''))
    const brand = query.number('pinpai_id')
    return (one: Series) => one.brand.id === brand
  }

  app.open.get('car/chexi', ({ query }) => {
    const counts = offers('chexi_id')
    const found = series.filter(isWanted(query)).map((one) => ({
      ...seriesRow(one),
      ...(query.text('type') === 'resource' && { resource_count: counts.get(one.id) ?? 0 }),
    }))
    const all = query.number('pinpai_id') === OTHER ? [otherSeries] : found
    return ok(paged(all, query, query.number('rowcount', 10)))
  })

  app.get('car/searchChexi', ({ query }) => {
    const found = query.text('keyword').trim() ? series.filter(isWanted(query)) : []
    return ok(found.slice(0, query.number('limit', 7)).map(seriesRow))
  })

  app.get('car/filterList', ({ query }) => {
    const id = query.number('chexi_id')
    if (id === otherSeries.id) return ok(paged([otherModel], query))
    const counts = offers('carxing_id')
    const found = models.filter((model) => model.chexi_id === id && isSoldNew(model))
    return ok(
      paged(
        found.map((model) => ({ ...modelRow(model), resource_count: counts.get(model.id) ?? 0 })),
        query,
      ),
    )
  })

  app.get('car/getColor', ({ query }) => ok(modelOf(query.number('carxing_id')) ? exteriors : []))
  app.get('car/getInteriorColor', ({ query }) => ok(modelOf(query.number('carxing_id')) ? insides : []))

  app.get('car/carxingInfo', ({ query }) => {
    const model = modelOf(query.number('carxingID'))
    if (!model) return fail('车型不存在')
    const { id, brand, chexi_id, fullname, price } = model
    const [seats_num, displacement] = [seatsOf(model), displacementOf(model)]
    return ok({ id, pinpai_id: brand.id, chexi_id, fullname, price, seats_num, displacement })
  })

  app.get('car/configuration', ({ query }) => {
    const model = modelOf(query.number('carxingID'))
    return model ? ok(parametersOf(model)) : fail('该车型暂无参数配置')
  })
}
