import { postsOf } from '../../server/areas/business/posts'
import { phoneOf } from '../../server/people'
import type { Addresses } from '../helpers/addresses'

export const addresses: Addresses = (world) => {
  const boss = world.requireAccount(phoneOf.boss)
  const own = postsOf(world).find(({ sub_account_id }) => sub_account_id === boss.id)
  const provider = world.store(world.requireAccount(phoneOf.provider).shop_id)
  return {
    '/pages/marketing/mineMomentDetail/mineMomentDetail': { id: own?.id },
    '/pages/marketing/businessDetail/businessDetail': { id: postsOf(world)[0]?.id },
    '/pages/marketing/issueBusiness/issueBusiness': { source: 'home' },
    '/pages/mine/myshengyiList/myshengyiList': { id: provider?.id, name: provider?.name },
  }
}
