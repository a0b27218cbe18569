import { ok, type Area } from '../../calls'
import { nth } from '../../sample'
import { pageWithOwners } from '../shop/owners'
import { sourcesOf, sourcesOnSale } from './sources'

const buyers = ['杭州的林**', '苏州的何**', '宁波的孙**', '无锡的赵**', '绍兴的吴**', '芜湖的许**']

export const calls: Area = (app, world) => {
  app.get('resource/preferentialHistoryList', ({ query }) =>
    pageWithOwners(
      world,
      sourcesOf(world).filter(({ is_preferential, status }) => is_preferential === 1 && status === -1),
      query,
    ),
  )

  app.get('resource/preferentialPurchaseList', () => {
    const specials = sourcesOnSale(world).filter(({ is_preferential }) => is_preferential === 1)
    return ok(
      specials.slice(0, buyers.length).map(({ carxing }, index) => {
        const [brand, series] = carxing.fullname.split(' ')
        return `${nth(buyers, index)}买走了一辆${brand} ${series}`
      }),
    )
  })
}
