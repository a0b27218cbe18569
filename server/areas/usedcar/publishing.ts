import { fail, ok, type Area } from '../../calls'
import type { Fields } from '../../fields'
import type { Account } from '../../records'
import type { World } from '../../world'
import { postsOf } from '../business/posts'
import { idsOf } from '../car/looks'
import { modelOf } from '../car/models'
import { cityOf } from '../index/cities'
import { provinceNamed } from '../index/provinces'
import { registerTransferable } from '../subAccount/transfers'
import { circlesOf } from '../workCircle/sample'
import { bookingsOf, cancelBooking } from './bookings'
import { usedCarAt, usedCarsOf, type UsedCar } from './cars'

const MAX_PICTURES = 9

const needed = {
  licensed_city: '请选择上牌城市',
  first_licensed_time: '请选择首次上牌时间',
  mileage: '请输入表显里程',
  color: '请选择车身颜色',
  addr: '请选择车源地址',
  trade_price: '同行价不能为空',
  marketing_price: '销售价不能为空',
}

/** Returns the form's data, or an error message. */
function readForm(world: World, { shop_id }: Account, body: Fields) {
  const error = body.missing(needed)
  if (error) return error
  const city = cityOf(body.number('licensed_city'))
  if (!city) return needed.licensed_city
  if (!(body.number('mileage') > 0)) return '输入的表显里程有误'
  const pictures = body.texts('picture')
  // Customers see only cars of certified companies.
  const maySync = (world.store(shop_id)?.authentication_type ?? 0) >= 2
  return {
    licensed_city: city.id,
    licensed_city_name: city.name,
    first_licensed_time: body.number('first_licensed_time'),
    mileage: body.number('mileage'),
    cover_image: pictures[0] ?? '',
    gallery: pictures.slice(0, MAX_PICTURES).map((img_path) => ({ id: world.newId(), img_path })),
    is_sync: maySync && body.number('is_sync') === 1 ? 1 : 0,
    ...body.textFields(['color', 'emission', 'desc', 'addr', 'addr_province', 'addr_city', 'addr_area']),
    addr_longitude: body.number('addr_longitude'),
    addr_latitude: body.number('addr_latitude'),
    area_id: provinceNamed(body.text('addr_province'))?.id ?? 0,
    propertyright_type: body.number('propertyright_type') === 2 ? 2 : 1,
    use_nature: body.number('use_nature') === 2 ? 2 : 1,
    transfer_num: body.number('transfer_num'),
    marketing_price: body.number('marketing_price'),
    trade_price: body.number('trade_price'),
    update_time: world.now(),
  } as const
}

/** Posts a car in the peer circle, replacing its previous post. */
function postToPeers(world: World, { id: usedCar, carxing, color, gallery, shop_id, sub_account_id }: UsedCar) {
  const posts = postsOf(world)
  const before = posts.findIndex((post) => post.usedCar === usedCar)
  if (before >= 0) posts.splice(before, 1)
  posts.unshift({
    usedCar,
    id: world.newId(),
    content: `出一台二手车：${carxing.fullname}，${color}，要的老板直接聊。`,
    businessGallery: gallery,
    createtime: world.now(),
    shop_id,
    sub_account_id,
  })
}

/** Posts a car to the store's customers. */
function postToCustomers(world: World, { carxing, color, gallery, shop_id, sub_account_id }: UsedCar) {
  circlesOf(world).unshift({
    id: world.newId(),
    context: `店里新到一台二手车：${carxing.fullname}，${color}，欢迎来看车。`,
    gallery: gallery.map(({ img_path }) => ({ img_path, attachment_type: 'image' })),
    createtime: world.now(),
    likes_count: 0,
    share_num: 0,
    shop_id,
    sub_account_id,
  })
}

export const calls: Area = (app, world) => {
  registerTransferable(world, { rows: () => usedCarsOf(world), owner: 'sub_account_id' })

  const ownCar = ({ shop_id }: Account, body: Fields) => {
    const car = usedCarAt(world, body.number('resourceID'))
    return car?.shop_id === shop_id ? car : undefined
  }

  app.post('usedCar/releaseResource', ({ account, body }) => {
    const model = modelOf(body.number('carxing_id'))
    if (!model) return fail('请选择车型')
    const offer = readForm(world, account, body)
    if (typeof offer === 'string') return fail(offer)
    const id = world.newId()
    const car: UsedCar = {
      id,
      unique_id: `E${20260000 + id}`,
      ...idsOf(model),
      carxing: { fullname: model.fullname, price: model.price },
      status: 1,
      ...offer,
      create_time: world.now(),
      shop_id: account.shop_id,
      sub_account_id: account.id,
    }
    usedCarsOf(world).unshift(car)
    if (body.number('sync_business') === 1) postToPeers(world, car)
    if (car.is_sync) postToCustomers(world, car)
    return ok({ id }, '发布成功')
  })

  app.put('usedcar/editResource', ({ account, body }) => {
    const car = ownCar(account, body)
    if (!car) return fail('车源不存在')
    const offer = readForm(world, account, body)
    if (typeof offer === 'string') return fail(offer)
    const isNew = offer.is_sync && !car.is_sync
    Object.assign(car, offer)
    if (body.number('sync_business') === 1) postToPeers(world, car)
    if (isNew) postToCustomers(world, car)
    return ok(null, '编辑成功')
  })

  app.post('usedcar/onSaleResource', ({ account, body }) => {
    const car = ownCar(account, body)
    if (!car) return fail('车源不存在')
    if (car.status === -2) return fail('该车源不能重新上架，请联系平台')
    Object.assign(car, { status: 1, update_time: world.now() })
    return ok(null, '上架成功')
  })

  app.post('usedcar/cancelResource', ({ account, body }) => {
    const car = ownCar(account, body)
    if (!car) return fail('车源不存在')
    if (car.status === 1) Object.assign(car, { status: -1, update_time: world.now() })
    for (const booking of bookingsOf(world).filter(({ resource_id, status }) => resource_id === car.id && status < 3))
      cancelBooking(world, booking, `您预约看车的「${car.carxing.fullname}」已下架`)
    return ok(null, '下架成功')
  })
}
