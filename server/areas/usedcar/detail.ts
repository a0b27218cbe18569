import { fail, ok, paged, type Area, type SignedCall } from '../../calls'
import { phoneOf } from '../../people'
import type { Account } from '../../records'
import { defineState } from '../../state'
import type { World } from '../../world'
import { STAFF, STORE } from '../communication/chats'
import { chatsOf } from '../communication/conversations'
import { storeContact } from '../shop/owners'
import { usedCarAt, usedCarsOf, type UsedCar } from './cars'

interface Favourite {
  id: number
  account_id: number
  resource_id: number
  create_time: number
  /** Price when it was added. */
  cur_price: number
}

/** Newest first. */
export const favouriteUsedCarsOf = defineState((world): Favourite[] => {
  const { id: account_id } = world.requireAccount(phoneOf.boss)
  return [3, 8, 12, 21].flatMap((index) => {
    const car = usedCarsOf(world)[index]
    const cur_price = (car?.trade_price ?? 0) + (index % 4) * 5000 - 5000
    return car ? [{ id: 9300 + index, account_id, resource_id: car.id, create_time: car.update_time, cur_price }] : []
  })
})

/** A car with details for the viewer: whether they follow its seller, and whether it is a favourite. */
function detail(world: World, car: UsedCar, viewer: Account) {
  const chats = chatsOf(world)
  const store = world.store(car.shop_id)
  const staff = world.account(car.sub_account_id)
  const favourite = favouriteUsedCarsOf(world).find(
    ({ account_id, resource_id }) => account_id === viewer.id && resource_id === car.id,
  )
  return {
    ...car,
    collection_id: favourite?.id ?? 0,
    subAccount: staff && {
      id: staff.id,
      name: staff.name,
      head_image: staff.head_image,
      phone: staff.phone,
      isFriends: chats.follows(viewer.id, { id: staff.id, type: STAFF }),
    },
    shop: store && {
      id: store.id,
      name: store.name,
      head_image: store.shop_head_image,
      ...storeContact(world, store),
      is_resource: store.is_resource,
      authentication_type: store.authentication_type,
      shopstar: store.shopstar,
      isFriends: chats.follows(viewer.id, { id: store.id, type: STORE }),
    },
  }
}

export const calls: Area = (app, world) => {
  const answer = ({ account, query }: SignedCall) => {
    const car = usedCarAt(world, query.number('resource_id'))
    return car ? ok(detail(world, car, account)) : fail('车源不存在')
  }
  app.get('usedcar/resourceDetail', answer)
  app.get('usedCar/resourceDetail', answer)

  app.post('usedcar/collection', ({ account, body }) => {
    const resource_id = body.number('resourceID')
    const car = usedCarAt(world, resource_id)
    if (!car) return fail('车源不存在')
    const favourites = favouriteUsedCarsOf(world)
    const isFavourite = favourites.some((one) => one.account_id === account.id && one.resource_id === resource_id)
    if (isFavourite) return ok()
    favourites.unshift({
      id: world.newId(),
      account_id: account.id,
      resource_id,
      create_time: world.now(),
      cur_price: car.trade_price,
    })
    return ok()
  })

  app.post('usedcar/cancelCollection', ({ account, body }) => {
    const favourites = favouriteUsedCarsOf(world)
    const index = favourites.findIndex(
      ({ id, account_id }) => id === body.number('collectionID') && account_id === account.id,
    )
    if (index < 0) return fail('收藏不存在')
    favourites.splice(index, 1)
    return ok()
  })

  app.get('usedcar/collectionList', ({ account, query }) => {
    const all = favouriteUsedCarsOf(world)
    const own = all.filter(({ account_id }) => account_id === account.id)
    const rows = own.flatMap((favourite) => {
      const car = usedCarAt(world, favourite.resource_id)
      const shop_collection_num = all.filter(({ resource_id }) => resource_id === favourite.resource_id).length
      return car
        ? [{ ...favourite, discount: car.trade_price - favourite.cur_price, resource: { ...car, shop_collection_num } }]
        : []
    })
    return ok(paged(rows, query))
  })
}
