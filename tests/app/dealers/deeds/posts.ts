import { postsOf } from '../../../../server/areas/business/posts'
import { circlesOf } from '../../../../server/areas/workCircle/sample'
import { wantedCarsOf } from '../../../../server/areas/xunche/wantedCars'
import { modelAt } from '../../../../server/areas/car/models'
import { activitiesOf, statusOf } from '../../../../server/areas/activity/activities'
import { queryString } from '../../../../src/utils/url/codec'
import { wait } from '../chance'
import { insist } from '../insist'
import { anyOf, hasty, isNew, newWords, type Deed } from './deed'

const post: Deed = async (dealer) => {
  const words = newWords()
  const form = '/pages/marketing/issueBusiness/issueBusiness'
  await dealer.go(form)
  return insist(dealer, {
    name: `post ${words}`,
    count: () => postsOf(dealer.world).filter(({ content }) => content.includes(words)).length,
    press: async () =>
      (await dealer.route()) === form && (await dealer.type('', words)) && dealer.tap('提交', hasty(dealer)),
  })
}

const deletePost: Deed = async (dealer) => {
  // Posts made during this walk are checked at its end.
  const own = postsOf(dealer.world).filter(
    ({ sub_account_id, content }) => sub_account_id === dealer.account.id && !isNew(content),
  )
  const post = anyOf(dealer, own.slice(0, 4))
  if (!post) return
  await dealer.go(`/pages/marketing/mineMomentDetail/mineMomentDetail?id=${post.id}`)
  return insist(dealer, {
    name: `deletion of post ${post.id}`,
    count: () => (postsOf(dealer.world).includes(post) ? 0 : 1),
    press: async () => (await dealer.tap('更多', { ms: 9000 })) && dealer.tap('删除'),
  })
}

/** Publishes a post for the store's customers. */
const circle: Deed = async (dealer) => {
  const words = newWords()
  const form = '/pages/marketing/publishMoment/publishMoment'
  await dealer.go(form)
  return insist(dealer, {
    name: `customer circle ${words}`,
    count: () => circlesOf(dealer.world).filter(({ context }) => context.includes(words)).length,
    press: async () =>
      (await dealer.route()) === form && (await dealer.type('请输入内容', words)) && dealer.tap('提交', hasty(dealer)),
  })
}

/** Publishes a request for a car. */
const wish: Deed = async (dealer) => {
  const words = newWords()
  const form = '/pages/marketing/findCar/findCar'
  const { id: carxing_id, fullname: carxing, price: car_price, brand, chexi_id } = modelAt(2)
  await dealer.go(`${form}?${queryString({ carxing_id, carxing, car_price, pinpai_id: brand.id, chexi_id })}`)
  if (!(await dealer.tap('上牌地点'))) return
  await wait(600)
  await dealer.tap('确认')
  await wait(500)
  const check = await insist(dealer, {
    name: `wish ${words}`,
    success: /发布成功/,
    count: () => wantedCarsOf(dealer.world).filter((one) => JSON.stringify(one).includes(words)).length,
    press: async () =>
      (await dealer.route()) === form &&
      (await dealer.type('请在此输入其他要求', words)) &&
      dealer.tap('确认发布', hasty(dealer)),
  })
  await dealer.tap('确定', { ms: 1000 })
  return check
}

const stopActivity: Deed = async (dealer) => {
  const running = () =>
    activitiesOf(dealer.world).filter(
      (one) => one.shop_id === dealer.account.shop_id && statusOf(dealer.world, one) === 1,
    ).length
  const before = running()
  if (before === 0) return
  await dealer.go('/pages/marketing/storeActivity/storeActivity')
  const check = await insist(dealer, {
    name: 'stopped activity',
    isCalm: true,
    isAny: true,
    count: () => before - running(),
    press: async () => (await dealer.tap('终止', { ms: 9000 })) && dealer.tap('确认终止'),
  })
  await check()
  await wait(2500)
}

export const posts = { post, deletePost, circle, wish, stopActivity }
