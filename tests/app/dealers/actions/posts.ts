import { activitiesOf, statusOf } from '../../../../server/areas/activity/activities'
import { postsOf } from '../../../../server/areas/business/posts'
import { modelAt } from '../../../../server/areas/car/models'
import { circlesOf } from '../../../../server/areas/workCircle/sample'
import { wantedCarsOf } from '../../../../server/areas/xunche/wantedCars'
import { queryString } from '../../../../src/utils/url/codec'
import { wait } from '../random'
import { retryUntilDone } from '../retry'
import { isNew, maybeDoubleTap, newText, randomOf, type Action } from './action'

const post: Action = async (dealer) => {
  const text = newText()
  const form = '/pages/marketing/issueBusiness/issueBusiness'
  await dealer.go(form)
  return retryUntilDone(dealer, {
    name: `post ${text}`,
    count: () => postsOf(dealer.world).filter(({ content }) => content.includes(text)).length,
    press: async () =>
      (await dealer.route()) === form && (await dealer.type('', text)) && dealer.tap('提交', maybeDoubleTap(dealer)),
  })
}

const deletePost: Action = async (dealer) => {
  // Posts made during this walk are checked at its end.
  const own = postsOf(dealer.world).filter(
    ({ sub_account_id, content }) => sub_account_id === dealer.account.id && !isNew(content),
  )
  const post = randomOf(dealer, own.slice(0, 4))
  if (!post) return
  await dealer.go(`/pages/marketing/mineMomentDetail/mineMomentDetail?id=${post.id}`)
  return retryUntilDone(dealer, {
    name: `deletion of post ${post.id}`,
    count: () => (postsOf(dealer.world).includes(post) ? 0 : 1),
    press: async () => (await dealer.tap('更多', { ms: 9000 })) && dealer.tap('删除'),
  })
}

/** Publishes a post for the store's customers. */
const circle: Action = async (dealer) => {
  const text = newText()
  const form = '/pages/marketing/publishMoment/publishMoment'
  await dealer.go(form)
  return retryUntilDone(dealer, {
    name: `customer circle ${text}`,
    count: () => circlesOf(dealer.world).filter(({ context }) => context.includes(text)).length,
    press: async () =>
      (await dealer.route()) === form &&
      (await dealer.type('请输入内容', text)) &&
      dealer.tap('提交', maybeDoubleTap(dealer)),
  })
}

/** Publishes a request for a car. */
const wantedCar: Action = async (dealer) => {
  const text = newText()
  const form = '/pages/marketing/findCar/findCar'
  const { id: carxing_id, fullname: carxing, price: car_price, brand, chexi_id } = modelAt(2)
  await dealer.go(`${form}?${queryString({ carxing_id, carxing, car_price, pinpai_id: brand.id, chexi_id })}`)
  if (!(await dealer.tap('上牌地点'))) return
  await wait(600)
  await dealer.tap('确认')
  await wait(500)
  const check = await retryUntilDone(dealer, {
    name: `wanted car ${text}`,
    success: /发布成功/,
    count: () => wantedCarsOf(dealer.world).filter((one) => JSON.stringify(one).includes(text)).length,
    press: async () =>
      (await dealer.route()) === form &&
      (await dealer.type('请在此输入其他要求', text)) &&
      dealer.tap('确认发布', maybeDoubleTap(dealer)),
  })
  await dealer.tap('确定', { ms: 1000 })
  return check
}

const stopActivity: Action = async (dealer) => {
  const running = () =>
    activitiesOf(dealer.world).filter(
      (one) => one.shop_id === dealer.account.shop_id && statusOf(dealer.world, one) === 1,
    ).length
  const before = running()
  if (before === 0) return
  await dealer.go('/pages/marketing/storeActivity/storeActivity')
  const check = await retryUntilDone(dealer, {
    name: 'stopped activity',
    staysOnPage: true,
    isAny: true,
    count: () => before - running(),
    press: async () => (await dealer.tap('终止', { ms: 9000 })) && dealer.tap('确认终止'),
  })
  await check()
  await wait(2500)
}

export const posts = { post, deletePost, circle, wantedCar, stopActivity }
