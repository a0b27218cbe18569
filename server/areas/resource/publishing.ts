import { fail, ok, paged, type Area } from '../../calls'
import { Fields, isRecord } from '../../fields'
import { phoneOf } from '../../people'
import type { Account } from '../../records'
import { defineState } from '../../state'
import { dayOf } from '../../times'
import type { World } from '../../world'
import { exteriors, insides } from '../car/catalogue'
import { carxing, idsOf, paints } from '../car/looks'
import { modelOf } from '../car/models'
import { seatsOf } from '../car/parameters'
import { provinces } from '../index/provinces'
import { storeContact } from '../shop/owners'
import { registerTransferable } from '../subAccount/transfers'
import { placeAt, regionAt, sourcesOf, sourcesOnSale, withColours, type CarSource, type Location } from './sources'

/** Display texts by code. */
export const terms = {
  insurance: ['裸车', '交强险', '店保'],
  procedure_type: ['', '手续随车', '手续3-7天', '手续15天内', '手续15天以上'],
  resource_status: ['', '现货', '期货'],
}

interface Favourite {
  id: number
  account_id: number
  resource_id: number
  createtime: number
  /** Price when it was added. */
  cur_price: number
}

/** Favourites, newest first. */
export const collectionsOf = defineState((world): Favourite[] => {
  const { id: account_id } = world.requireAccount(phoneOf.boss)
  return [5, 9, 16, 30].flatMap((index) => {
    const source = sourcesOf(world)[index]
    const cur_price = (source?.purchase_price ?? 0) + (index % 3) * 3000 - 3000
    return source
      ? [{ id: 9200 + index, account_id, resource_id: source.id, createtime: source.createtime, cur_price }]
      : []
  })
})

/** Province and region from the older form, which sends only one of each. */
const singleAreasOf = defineState(() => new Map<CarSource, { area_id: number; big_area_id: number }>())

export const sourceAt = (world: World, id: number) => sourcesOf(world).find((source) => source.id === id)

function location(sent: unknown): Location {
  const place = new Fields(sent)
  return placeAt({ big_area_id: place.number('big_area_id'), province_id: place.number('province_id') })
}

const locations = (body: Fields, key: string) => body.list(key).filter(isRecord).map(location)

function detail(world: World, source: CarSource, viewer: Account) {
  const { insurance, procedure_type, resource_status, resourceLocation, salesLocation } = source
  const store = world.store(source.shop_id)
  const staff = world.account(source.sub_account_id)
  const model = modelOf(source.carxing_id)
  const single = singleAreasOf(world).get(source)
  const area_id = single?.area_id ?? resourceLocation[0]?.province_id ?? 0
  const big_area_id = single?.big_area_id ?? salesLocation[0]?.big_area_id ?? 0
  const collected = collectionsOf(world).find(
    ({ account_id, resource_id }) => account_id === viewer.id && resource_id === source.id,
  )
  return {
    ...source,
    carxing: {
      ...source.carxing,
      guige: model ? `中规 ${seatsOf(model)}座` : '',
      collect_images: [source.carxing.fengmian_image],
    },
    ...withColours(source),
    color_id: exteriors.find(({ name }) => name === source.color_name)?.id ?? 0,
    neishi_color_id: insides.find(({ name }) => name === source.interior_color_name)?.id ?? 0,
    insurance: terms.insurance[insurance] ?? '',
    procedure_type: terms.procedure_type[procedure_type] ?? '',
    resource_status: terms.resource_status[resource_status] ?? '',
    number: `CY${dayOf(source.createtime).slice(2).replaceAll('-', '')}${source.id}`,
    area_id,
    area: provinces.find(({ id }) => id === area_id)?.shortname ?? '',
    big_area_id,
    big_area: regionAt(big_area_id).big_area_name,
    collection_id: collected?.id ?? 0,
    subAccount: staff ? { id: staff.id, name: staff.name, head_image: staff.head_image, phone: staff.phone } : null,
    shop: store && {
      id: store.id,
      name: store.name,
      addr: `${store.addr_province}${store.addr_city}${store.addr_area}${store.addr_detail}`.replace(/^(.+市)\1/, '$1'),
      authentication_type: store.authentication_type,
      is_resource: store.is_resource,
      ...storeContact(world, store),
    },
  }
}

/** Returns the fields that both forms have, or an error message. */
function readForm(world: World, body: Fields, price: number) {
  const purchase_price = body.number('purchase_price')
  if (purchase_price <= 0) return '请输入期望成交价'
  if (body.number('overtime') <= world.now()) return '请选择车源有效期'
  return {
    purchase_price,
    discount: purchase_price - price,
    color_name: exteriors.find(({ id }) => id === body.number('color_id'))?.name ?? '',
    interior_color_name: insides.find(({ id }) => id === body.number('neishi_color_id'))?.name ?? '',
    overtime: body.number('overtime'),
    remark: body.text('remark').slice(0, 2000),
    resource_status: body.number('resource_status') === 1 ? 1 : 2,
    procedure_type: body.number('procedure_type'),
    insurance: body.number('insurance'),
    // Saving an offer renews it, and puts it back on sale if it was withdrawn.
    status: 1 as const,
    releasetime: world.now(),
    // The app makes it visible to private buyers in a separate request after saving.
    is_sync: 0 as const,
  }
}

const modelIn = (body: Fields) => {
  const model = modelOf(body.number('carxing_id'))
  const paint = paints.find(([name]) => name === exteriors.find(({ id }) => id === body.number('color_id'))?.name)
  return model && { ...idsOf(model), carxing: carxing(model, paint?.[1] ?? 'silver'), carxing_price: model.price }
}

export function publish(world: World, { id, shop_id }: Account, body: Fields): CarSource | string {
  const model = modelIn(body)
  if (!model) return '请选择车辆信息'
  const offer = readForm(world, body, model.carxing_price)
  if (typeof offer === 'string') return offer
  const source: CarSource = {
    id: world.newId(),
    ...model,
    ...offer,
    stock: 1,
    is_preferential: 0,
    is_recommend: 0,
    createtime: world.now(),
    resourceLocation: locations(body, 'resourceLocation'),
    salesLocation: locations(body, 'salesLocation'),
    shop_id,
    sub_account_id: id,
  }
  sourcesOf(world).unshift(source)
  return source
}

export const calls: Area = (app, world) => {
  registerTransferable(world, { rows: () => sourcesOf(world), owner: 'sub_account_id' })

  const all = () => sourcesOf(world)
  const ownSource = ({ shop_id }: Account, body: Fields) => {
    const source = sourceAt(world, body.number('id'))
    return source?.shop_id === shop_id ? source : undefined
  }

  app.get('resource/detail', ({ account, query }) => {
    const source = sourceAt(world, query.number('resource_id'))
    return source ? ok(detail(world, source, account)) : fail('车源不存在')
  })

  app.get('resource/getRelevantList', ({ query }) => {
    const model = modelOf(query.number('carxingID'))
    const series = sourcesOnSale(world).filter(({ chexi_id }) => chexi_id === model?.chexi_id)
    const same = series.filter(({ carxing_id }) => carxing_id === model?.id)
    return ok(
      (same.length > 0 ? same : series).slice(0, 10).map((source) => ({
        id: source.id,
        fullname: source.carxing.fullname,
        waiguanColorName: source.color_name,
        neishiColorName: source.interior_color_name,
        purchase_price: source.purchase_price,
        carxing_price: source.carxing_price,
        discount: source.discount,
        shopName: world.store(source.shop_id)?.name ?? '',
        releasetime: source.releasetime,
        remark: source.remark,
      })),
    )
  })

  app.post('resource', ({ account, body }) => {
    const source = publish(world, account, body)
    return typeof source === 'string' ? fail(source) : ok({ id: source.id })
  })

  app.post('resource/edit', ({ account, body }) => {
    const source = ownSource(account, body)
    if (!source) return fail('车源不存在')
    const isNewForm = body.has('carxing_id')
    const model = isNewForm ? modelIn(body) : {}
    if (!model) return fail('请选择车辆信息')
    const offer = readForm(world, body, { ...source, ...model }.carxing_price)
    if (typeof offer === 'string') return fail(offer)
    Object.assign(source, model, offer)
    if (body.has('resourceLocation')) source.resourceLocation = locations(body, 'resourceLocation')
    if (body.has('salesLocation')) source.salesLocation = locations(body, 'salesLocation')
    const single = { area_id: body.number('area_id'), big_area_id: body.number('big_area_id') }
    if (isNewForm) singleAreasOf(world).delete(source)
    else singleAreasOf(world).set(source, single)
    // Lists begin with the newest.
    all().splice(all().indexOf(source), 1)
    all().unshift(source)
    return ok({ id: source.id })
  })

  app.post('resource/down', ({ account, body }) => {
    const source = ownSource(account, body)
    if (!source) return fail('车源不存在')
    source.status = -1
    return ok()
  })

  app.post('resource/sync', ({ account, body }) => {
    const source = ownSource(account, body)
    if (!source) return fail('车源不存在')
    if (world.store(account.shop_id)?.authentication_type !== 3) return fail('只有平台认证车源可发布资源到个人端APP')
    source.is_sync = 1
    return ok()
  })

  app.post('resource/collection', ({ account, body }) => {
    const resource_id = body.number('resourceID')
    const source = sourceAt(world, resource_id)
    if (!source) return fail('车源不存在')
    const favourites = collectionsOf(world)
    const isFavourite = favourites.some((one) => one.account_id === account.id && one.resource_id === resource_id)
    if (isFavourite) return ok()
    favourites.unshift({
      id: world.newId(),
      account_id: account.id,
      resource_id,
      createtime: world.now(),
      cur_price: source.purchase_price,
    })
    return ok()
  })

  app.post('resource/cancelCollection', ({ account, body }) => {
    const favourites = collectionsOf(world)
    const index = favourites.findIndex(
      ({ id, account_id }) => id === body.number('collectionID') && account_id === account.id,
    )
    if (index < 0) return fail('收藏不存在')
    favourites.splice(index, 1)
    return ok()
  })

  app.get('resource/collectionList', ({ account, query }) => {
    const all = collectionsOf(world)
    const own = all.filter(({ account_id }) => account_id === account.id)
    const rows = own.flatMap((favourite) => {
      const source = sourceAt(world, favourite.resource_id)
      const collection_num = all.filter(({ resource_id }) => resource_id === favourite.resource_id).length
      return source
        ? [{ ...favourite, collection_num, discount: source.purchase_price - favourite.cur_price, resource: source }]
        : []
    })
    return ok(paged(rows, query))
  })
}
