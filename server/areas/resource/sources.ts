import { ok, type Area } from '../../calls'
import { part } from '../../part'
import { DAY, MINUTE, nth } from '../../sample'
import { brandsNamed } from '../car/brands'
import { carxing, idsOf, interiors, modelAt, paints } from '../car/looks'
import { models } from '../car/models'
import { dealers, providers, signedPage, storeNamed, type Signed } from '../shop/signers'

/** A new car on offer. Store and staff account are added when it is sent. */
export interface CarSource extends Signed {
  id: number
  pinpai_id: number
  chexi_id: number
  carxing_id: number
  carxing: { fullname: string; fengmian_image: string }
  carxing_price: number
  purchase_price: number
  discount: number
  color_name: string
  interior_color_name: string
  stock: number
  remark: string
  is_preferential: 0 | 1
  is_recommend: 0 | 1
  /** 1 on sale, -1 taken off. */
  status: 1 | -1
  releasetime: number
  createtime: number
  overtime: number
}

const notes = ['', '手续齐，可开专票', '', '店内现车，当天可提', '', '两台一起拿可以再谈', '']
/** Percent against the guide price. */
const changes = [-7.5, -4, -5.2, 0, -9, 1.6, -3, -6.4]

/** All new cars on offer, newest first. */
export const sourcesOf = part((world): CarSource[] => {
  const now = world.now()
  const sellers = [
    ...providers(world),
    ...dealers(world).slice(0, 3),
    ...['远帆汽车资源', '海棠路汽车城', '禾岸汽车南湖店'].map((name) => storeNamed(world, name)),
  ]

  const source = (index: number): CarSource => {
    const model = modelAt(index)
    const [color_name, paint] = nth(paints, index)
    const isSpecial = index < 12
    const discount = Math.round((model.price * (isSpecial ? -7.5 : nth(changes, index))) / 10000) * 100
    const time = now - index * 38 * MINUTE - 5 * MINUTE
    return {
      id: 5000 - index,
      ...idsOf(model),
      carxing: carxing(model, paint),
      carxing_price: model.price,
      purchase_price: model.price + discount,
      discount,
      color_name,
      interior_color_name: nth(interiors, index),
      stock: 1 + ((index * 5 + 2) % 9),
      remark: nth(notes, index),
      is_preferential: isSpecial ? 1 : 0,
      is_recommend: !isSpecial && discount < 0 && index % 5 === 3 ? 1 : 0,
      status: index % 11 === 10 ? -1 : 1,
      releasetime: time,
      createtime: time,
      overtime: now + (2 + (index % 6)) * DAY,
      ...nth(isSpecial ? providers(world) : sellers, index),
    }
  }

  return Array.from({ length: 260 }, (_, index) => source(index))
})

export const calls: Area = (app, world) => {
  const all = sourcesOf(world)
  const onSale = (wanted: (source: CarSource) => boolean = () => true) =>
    all.filter((source) => source.status === 1 && wanted(source))

  app.get('resource/list', ({ query }) => {
    const special = query.text('isPreferential')
    return signedPage(
      world,
      onSale(({ is_preferential }) => !special || `${is_preferential}` === special),
      query,
    )
  })

  app.get('resource/recommendList', ({ query }) =>
    signedPage(
      world,
      onSale(({ is_recommend }) => is_recommend === 1),
      query,
    ),
  )

  app.get('resource/statistic', ({ query }) => {
    const [from, to] = [query.number('startTime'), query.number('endTime', Infinity)]
    return ok({
      newly_added_total: all.filter(({ createtime }) => createtime >= from && createtime <= to).length,
      on_sale_total: onSale().length,
      total: all.length,
    })
  })

  app.get('resource/getBrandList', () => ok(brandsNamed(...models.map(({ brand }) => brand.name))))
}
