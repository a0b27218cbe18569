import { ok, paged, type Area } from '../calls'
import { STAFF } from '../chats'
import type { Fields } from '../fields'
import { chatsOf } from '../sample/conversations'
import { marketOf, type CarSource } from '../sample/market'
import { models } from '../sample/models'

interface Signed {
  shop_id: number
  sub_account_id: number
}

/** What stores offer each other: new cars, wishes for cars, and posts. */
export const market: Area = (app, world) => {
  const stock = marketOf(world)
  const chats = chatsOf(world)

  /** The store and the person behind a row, as they are called today. */
  const signers = ({ shop_id, sub_account_id }: Signed) => {
    const store = world.store(shop_id)
    const account = world.account(sub_account_id)
    return {
      shop: store && { id: store.id, name: store.name, addr_city: store.addr_city, is_resource: store.is_resource },
      subAccount: account ? { id: account.id, name: account.name, head_image: account.head_image } : null,
    }
  }

  const page = <Row extends Signed>(rows: Row[], query: Fields, more: (row: Row) => object = () => ({})) => {
    const { data, total } = paged(rows, query)
    return ok({ data: data.map((row) => ({ ...row, ...signers(row), ...more(row) })), total })
  }

  const onSale = (wanted: (source: CarSource) => boolean = () => true) =>
    stock.sources.filter((source) => source.status === 1 && wanted(source))

  app.get('/apishop/resource/list', ({ query }) => {
    const special = query.text('isPreferential')
    return page(
      onSale(({ is_preferential }) => !special || `${is_preferential}` === special),
      query,
    )
  })

  app.get('/apishop/resource/recommendList', ({ query }) =>
    page(
      onSale(({ is_recommend }) => is_recommend === 1),
      query,
    ),
  )

  app.get('/apishop/resource/statistic', ({ query }) => {
    const [from, to] = [query.number('startTime'), query.number('endTime', Infinity)]
    return ok({
      newly_added_total: stock.sources.filter(({ createtime }) => createtime >= from && createtime <= to).length,
      on_sale_total: onSale().length,
      total: stock.sources.length,
    })
  })

  app.get('/apishop/xunche', ({ query }) => page(stock.findCars, query))

  app.get('/apishop/index/hotBrand', () => {
    const offers = (id: number) => stock.sources.filter(({ pinpai_id }) => pinpai_id === id).length
    const brands = [...new Set(models.map(({ brand }) => brand))].sort((a, b) => offers(b.id) - offers(a.id))
    return ok(brands.slice(0, 10).map((brand) => ({ id: brand.id, brand })))
  })

  app.get('/apishop/business/getBusinessList', ({ account, query }) =>
    page(stock.posts, query, ({ sub_account_id: id }) => ({
      isFriends: id === account.id || chats.follows(account.id, { id, type: STAFF }),
    })),
  )
}
