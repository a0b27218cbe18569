import { ok, refuse, type Area, type SignedCall } from '../../calls'
import { part } from '../../part'
import type { Account } from '../../records'
import type { World } from '../../world'
import { STAFF, STORE } from '../communication/chats'
import { chatsOf } from '../communication/conversations'
import { usedCarAt, type UsedCar } from './cars'

/** Cars that people keep for later, the latest first. */
export const keptUsedCarsOf = part(
  (): { id: number; account_id: number; resource_id: number; create_time: number }[] => [],
)

/** Everything about a car, as somebody sees it: whom he knows, and whether he keeps it. */
function detail(world: World, car: UsedCar, viewer: Account) {
  const chats = chatsOf(world)
  const store = world.store(car.shop_id)
  const staff = world.account(car.sub_account_id)
  const kept = keptUsedCarsOf(world).find(
    ({ account_id, resource_id }) => account_id === viewer.id && resource_id === car.id,
  )
  return {
    ...car,
    collection_id: kept?.id ?? 0,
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
      op_name: world.account(store.manager_id)?.name ?? store.name,
      op_phone: store.phone,
      is_resource: store.is_resource,
      authentication_type: store.authentication_type,
      shopstar: store.shopstar,
      isFriends: chats.follows(viewer.id, { id: store.id, type: STORE }),
    },
  }
}

/** One used car, and who keeps it. */
export const calls: Area = (app, world) => {
  const answer = ({ account, query }: SignedCall) => {
    const car = usedCarAt(world, query.number('resource_id'))
    return car ? ok(detail(world, car, account)) : refuse('车源不存在')
  }
  app.get('usedcar/resourceDetail', answer)
  app.get('usedCar/resourceDetail', answer)

  app.post('usedcar/collection', ({ account, body }) => {
    const resource_id = body.number('resourceID')
    if (!usedCarAt(world, resource_id)) return refuse('车源不存在')
    const kept = keptUsedCarsOf(world)
    const isKept = kept.some((one) => one.account_id === account.id && one.resource_id === resource_id)
    if (!isKept) kept.unshift({ id: world.newId(), account_id: account.id, resource_id, create_time: world.now() })
    return ok()
  })

  app.post('usedcar/cancelCollection', ({ account, body }) => {
    const kept = keptUsedCarsOf(world)
    const index = kept.findIndex(
      ({ id, account_id }) => id === body.number('collectionID') && account_id === account.id,
    )
    if (index < 0) return refuse('收藏不存在')
    kept.splice(index, 1)
    return ok()
  })
}
